import { router } from "expo-router";
import { useRef } from "react";
import { isRefused, rawMessageOf } from "@/core/api/errors";
import { systemAlert } from "@/device/systemAlert";
import { goBack } from "@/ui/goBack";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { alertError, alertSuccess } from "../kit/alerts";
import { BroadcastForm } from "./BroadcastForm";
import type { BroadcastRequest } from "./model";
import { useCreateBroadcast } from "./queries";

/** Without a clear answer it may be on its way to every user. The form stays open under the list. */
const warnOfDuplicate = () =>
  systemAlert(
    "Not confirmed yet",
    "It may have been created. Check the list before you try again.",
    [
      { text: "Close", style: "cancel" },
      { text: "Open List", onPress: () => router.push("/admin/broadcasts") },
    ],
  );

export function BroadcastCreatePage() {
  const create = useCreateBroadcast();
  const whenInFront = useWhenInFront();
  // A second tap can arrive before the button has been drawn as busy.
  const isSending = useRef(false);

  async function submit(request: BroadcastRequest) {
    if (isSending.current) return;
    isSending.current = true;
    try {
      await create.mutateAsync(request);
      alertSuccess("Broadcast created successfully!", () => whenInFront(goBack));
    } catch (error) {
      if (isRefused(error)) alertError(rawMessageOf(error, "Failed to create broadcast"));
      else warnOfDuplicate();
    }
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
