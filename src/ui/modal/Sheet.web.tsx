import { lazy, Suspense } from "react";
import { type SheetProps } from "./SheetFrame";

const SheetFrame = lazy(async () => ({ default: (await import("./SheetFrame")).SheetFrame }));

/** A browser downloads the sheet library when the first sheet opens: the first screen doesn't wait for it. */
export function Sheet(props: SheetProps) {
  return (
    <Suspense fallback={null}>
      <SheetFrame {...props} />
    </Suspense>
  );
}
