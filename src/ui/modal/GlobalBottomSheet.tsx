import { type FC } from "react";
import { store } from "@/core/store";
import { ThemedText } from "../ThemedText";
import {
  getModalByIdAtom,
  removeModalAtom,
  type ModalEntry,
  type SheetContentProps,
} from "./modalStack";
import { Sheet } from "./Sheet";

/** Draws one entry of the modal stack as a bottom sheet. */
export function GlobalBottomSheet({ modal }: { modal: ModalEntry }) {
  const dismiss = () => {
    // A slow request may dismiss the sheet after the user has closed it; `onDismiss` must run once.
    if (!store.get(getModalByIdAtom)(modal.id)) return;
    store.set(removeModalAtom, modal.id);
    modal.options?.onDismiss?.();
  };
  const Content = modal.component as FC<SheetContentProps> | undefined;
  return (
    <Sheet title={modal.title} label={modal.message} options={modal.options} onClose={dismiss}>
      {!!modal.message && (
        <ThemedText style={{ lineHeight: 24 }} className="mb-5 text-[#6c757d]">
          {modal.message}
        </ThemedText>
      )}
      {Content && <Content {...modal.props} onDismiss={dismiss} modalId={modal.id} />}
    </Sheet>
  );
}

export default GlobalBottomSheet;
