import { useRef } from "react";
import { goBack } from "@/ui/goBack";
import { alertSuccess, attempt } from "../kit/alerts";
import { BroadcastForm } from "./BroadcastForm";
import type { BroadcastRequest } from "./model";
import { useCreateBroadcast } from "./queries";

export function BroadcastCreatePage() {
  const create = useCreateBroadcast();
  // A second tap can arrive before the button has been drawn as busy.
  const isSending = useRef(false);

  async function submit(request: BroadcastRequest) {
    if (isSending.current) return;
    isSending.current = true;
    await attempt("Failed to create broadcast", async () => {
      await create.mutateAsync(request);
      alertSuccess("Broadcast created successfully!", goBack);
    });
    isSending.current = false;
  }

  return (
    <BroadcastForm
      title="Create Broadcast"
      submitLabel="Create Broadcast"
      isSubmitting={create.isPending}
      onSubmit={submit}
    />
  );
}
