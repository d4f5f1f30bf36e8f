import { lazy, Suspense } from "react";
import { type Toast } from "./toast";

const ToastFrame = lazy(async () => ({ default: (await import("./ToastFrame")).ToastFrame }));

/** A browser downloads the drawings and what moves them with the first toast: the first screen doesn't wait for it. */
export function PlacedToast(props: { toast: Toast }) {
  return (
    <Suspense fallback={null}>
      <ToastFrame {...props} />
    </Suspense>
  );
}
