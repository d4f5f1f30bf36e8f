import { useState } from "react";
import { sleep } from "@/core/async";
import { useAdvance } from "@/ui/useAdvance";

/** Opens the success page after a pause. It sends nothing: the earlier steps have sent everything. */
export function useFinish(onDone?: () => void) {
  const advance = useAdvance();
  const [isSubmitting, setSubmitting] = useState(false);

  async function finish() {
    setSubmitting(true);
    await sleep(2000);
    onDone?.();
    advance("/card-application/success");
    setSubmitting(false);
  }

  return { finish, isSubmitting };
}
