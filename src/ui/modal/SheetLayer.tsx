import { Portal, PortalHost } from "@rn-primitives/portal";
import { useEffect, useId, type ReactNode } from "react";
import { store } from "@/core/store";
import { pushModalAtom, removeModalAtom } from "./modalStack";

/**
 * Draws a sheet as the newest of the modal stack, above the screens and out of their reach, for a component
 * that stays where it is and lives on when its sheet has gone.
 */
export function SheetLayer({ children }: { children: ReactNode }) {
  const name = useId();
  useEffect(() => {
    const Layer = () => <PortalHost name={name} />;
    const id = store.set(pushModalAtom, { useCustomWrapper: true, customWrapper: Layer });
    return () => store.set(removeModalAtom, id);
  }, [name]);
  return (
    <Portal name={name} hostName={name}>
      {children}
    </Portal>
  );
}
