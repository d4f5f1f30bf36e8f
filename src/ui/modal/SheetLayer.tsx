import { Portal, PortalHost } from "@rn-primitives/portal";
import { useEffect, useId, type ReactNode } from "react";
import { store } from "@/core/store";
import { pushModalAtom, removeModalAtom } from "./modalStack";

/**
 * Renders a sheet on top of the modal stack, for a component that owns the sheet's state and stays
 * mounted after the sheet has closed.
 */
export function SheetLayer({ children }: { children: ReactNode }) {
  const name = useId();
  useEffect(() => {
    const Layer = () => <PortalHost name={name} />;
    const id = store.set(pushModalAtom, {
      useCustomWrapper: true,
      customWrapper: Layer,
      options: { outlivesUser: true },
    });
    return () => store.set(removeModalAtom, id);
  }, [name]);
  return (
    <Portal name={name} hostName={name}>
      {children}
    </Portal>
  );
}
