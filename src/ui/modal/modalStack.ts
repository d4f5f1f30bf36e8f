import { type BottomSheetBackdropProps, type BottomSheetProps } from "@gorhom/bottom-sheet";
import { atom } from "jotai";
import { type FC } from "react";
import { logger } from "@/core/logger";
import { onUserGone } from "@/core/session/userState";
import { store } from "@/core/store";
import { closeKeyboard } from "@/device/keyboard";
import { ConfirmModal } from "./ConfirmModal";

export interface BottomSheetOptions {
  /**
   * Heights in ascending order, in points or as percentages of the screen. The sheet opens to the
   * highest.
   */
  snapPoints?: (string | number)[] | undefined;
  initialSnapIndex?: number | undefined;
  /**
   * The sheet can be dragged down unless this is false. A backdrop tap closes it only if this is
   * true.
   */
  enablePanDownToClose?: boolean | undefined;
  /** The sheet takes the height of its content, but at least that of its snap points. */
  enableDynamicSizing?: boolean | undefined;
  /** When false, only the handle drags the sheet, and the content keeps its own gestures. */
  dragByContent?: boolean | undefined;
  enableOverDrag?: boolean | undefined;
  keyboardBehavior?: "extend" | "fillParent" | "interactive" | undefined;
  keyboardBlurBehavior?: "none" | "restore" | undefined;
  android_keyboardInputMode?: "adjustPan" | "adjustResize" | undefined;
  backdropComponent?: FC<BottomSheetBackdropProps> | undefined;
  /** Replaces the handle, the title and the close button. */
  headComponent?: FC | undefined;
  showHandle?: boolean | undefined;
  hideCloseButton?: boolean | undefined;
  cornerRadius?: number | undefined;
  scrollable?: boolean | undefined;
  /** The sheet belongs to the app, not to a user, and stays open when the session ends. */
  outlivesUser?: boolean | undefined;
  /**
   * Asks the component that owns the sheet to close it. If the sheet were taken from the stack instead,
   * its owner would believe that it is still open.
   */
  closeByOwner?: (() => void) | undefined;
  onAnimate?: BottomSheetProps["onAnimate"] | undefined;
  /**
   * Called when the user or the content closes the sheet, but not when code removes it from the
   * stack.
   */
  onDismiss?: (() => void) | undefined;
}

/** The props that a sheet's content receives in addition to its own. */
export interface SheetContentProps {
  onDismiss: () => void;
  modalId: string;
}

/** The props of a component that renders a whole sheet itself. */
export interface CustomWrapperProps<Props extends object = object> {
  modal: ModalEntry & { props?: Props | undefined };
  onDismiss: () => void;
}

interface ModalTexts {
  title?: string | undefined;
  message?: string | undefined;
  options?: BottomSheetOptions | undefined;
}

interface ModalRequest<Props extends object = object> extends ModalTexts {
  type?: string | undefined;
  component?: FC<Props> | undefined;
  props?: Omit<NoInfer<Props>, keyof SheetContentProps> | undefined;
  useCustomWrapper?: boolean | undefined;
  customWrapper?: FC<CustomWrapperProps<Props>> | undefined;
}

export interface ModalEntry extends ModalTexts {
  id: string;
  createdAt: number;
  zIndex: number;
  type?: string | undefined;
  component?: FC<never> | undefined;
  props?: object | undefined;
  useCustomWrapper?: boolean | undefined;
  customWrapper?: FC<never> | undefined;
}

/** Every open sheet, oldest first. */
export const modalStackAtom = atom<readonly ModalEntry[]>([]);
export const topModalAtom = atom((get) => get(modalStackAtom).at(-1) ?? null);
export const modalCountAtom = atom((get) => get(modalStackAtom).length);
export const getModalByIdAtom = atom((get) => {
  const entries = get(modalStackAtom);
  return (id: string) => entries.find((entry) => entry.id === id) ?? null;
});

let lastId = 0;

export const pushModalAtom = atom(
  null,
  (get, set, entry: Omit<ModalEntry, "id" | "createdAt" | "zIndex">) => {
    // A press on a phone keeps the keyboard open, and a sheet doesn't make way for one that was there before.
    closeKeyboard();
    const entries = get(modalStackAtom);
    const createdAt = Date.now();
    // Ids are never reused, so that a late dismissal of one sheet can't close the next.
    lastId = Math.max(createdAt, lastId + 1);
    const id = String(lastId);
    set(modalStackAtom, [
      ...entries,
      { ...entry, id, createdAt, zIndex: 1000 + 10 * entries.length },
    ]);
    return id;
  },
);

export const removeModalAtom = atom(null, (get, set, id: string) => {
  const entries = get(modalStackAtom);
  if (entries.some((entry) => entry.id === id)) {
    set(
      modalStackAtom,
      entries.filter((entry) => entry.id !== id),
    );
  }
});

export const popModalAtom = atom(null, (get, set) => {
  set(modalStackAtom, get(modalStackAtom).slice(0, -1));
});

export const clearModalsAtom = atom(null, (_get, set) => set(modalStackAtom, []));

interface ConfirmRequest extends ModalTexts {
  confirmText?: string | undefined;
  cancelText?: string | undefined;
  onConfirm?: (() => unknown) | undefined;
  onCancel?: (() => unknown) | undefined;
}

const showModal = <Props extends object>(request: ModalRequest<Props>) =>
  store.set(pushModalAtom, request);

const showBottomSheet = <Props extends object>(request: ModalRequest<Props>) =>
  showModal({ ...request, type: "bottom-sheet" });

const showAlert = (title: string, message?: string, options?: BottomSheetOptions) =>
  showModal({ type: "alert", title, message, options });

const hideModal = (id: string) => store.set(removeModalAtom, id);
const hideTopModal = () => store.set(popModalAtom);
const hideAllModals = () => store.set(clearModalsAtom);

/** Closes what was opened from the user's screens, and leaves what belongs to the app. */
export function closeUserSheets() {
  for (const { options } of store.get(modalStackAtom)) options?.closeByOwner?.();
  store.set(modalStackAtom, (entries) =>
    entries.filter(({ options }) => options?.outlivesUser || options?.closeByOwner),
  );
}
onUserGone(closeUserSheets);

/**
 * Resolves with true when the user has confirmed and `onConfirm` has succeeded, otherwise with
 * false.
 */
function showConfirm({
  confirmText = "确定",
  cancelText = "取消",
  onConfirm,
  onCancel,
  ...texts
}: ConfirmRequest = {}): Promise<boolean> {
  return new Promise((resolve) => {
    const isOpen = () => store.get(getModalByIdAtom)(id) !== null;
    const finish = (answer: boolean) => {
      unwatch();
      hideModal(id);
      resolve(answer);
    };

    let working = false;
    const confirm = async () => {
      working = true;
      try {
        await onConfirm?.();
        finish(true);
      } catch (error) {
        logger.error("A confirmed action failed", error);
        if (!isOpen()) finish(false);
      }
      working = false;
    };
    const cancel = () => {
      try {
        onCancel?.();
      } finally {
        finish(false);
      }
    };

    const id = showModal({
      ...texts,
      type: "confirm",
      component: ConfirmModal,
      props: { confirmText, cancelText, onConfirm: confirm, onCancel: cancel },
    });
    // If the sheet closes while `onConfirm` is running, the result of `onConfirm` decides.
    const unwatch = store.sub(modalStackAtom, () => {
      if (!working && !isOpen()) finish(false);
    });
  });
}

const globalModal = {
  showModal,
  showBottomSheet,
  showAlert,
  showConfirm,
  hideModal,
  hideTopModal,
  hideAllModals,
};

/** The app's stack of sheets. The functions are stable, so effects may depend on them. */
export const useGlobalModal = () => globalModal;
