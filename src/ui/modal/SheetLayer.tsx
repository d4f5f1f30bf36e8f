import { Portal, PortalHost } from "@rn-primitives/portal";
import { useEffect, useEffectEvent, useId, type ReactNode } from "react";
import { store } from "@/core/store";
import { pushModalAtom, removeModalAtom } from "./modalStack";

interface SheetLayerProps {
  /** Called when all sheets are closed, as by a link, an update that is required or the session's end. */
  onClose: () => void;
  children: ReactNode;
}

/**
 * Renders a sheet on top of the modal stack, for a component that owns the sheet's state and stays
 * mounted after the sheet has closed.
 */
export function SheetLayer({ onClose, children }: SheetLayerProps) {
  const name = useId();
  const close = useEffectEvent(onClose);
  useEffect(() => {
    const Layer = () => <PortalHost name={name} />;
    const id = store.set(pushModalAtom, {
      useCustomWrapper: true,
      customWrapper: Layer,
      options: { closeByOwner: () => close() },
    });
    return () => store.set(removeModalAtom, id);
  }, [name]);
  return (
    <Portal name={name} hostName={name}>
      {children}
    </Portal>
  );
}
