import { router, type Href } from "expo-router";

interface LoadingModalOptions {
  preset?: "top-up" | "withdraw" | "transfer" | "deposit" | "processing";
  title?: string;
  subtitle?: string;
  indicatorColor?: string;
  allowBack?: boolean;
  /** In milliseconds. */
  autoCloseAfter?: number;
  onAutoClose?: () => void;
}

const loadingModal = {
  show({
    allowBack = false,
    autoCloseAfter = 0,
    onAutoClose,
    ...appearance
  }: LoadingModalOptions = {}) {
    router.push({
      pathname: "/(modals)/loading",
      params: { ...appearance, allowBack: String(allowBack) },
    });
    if (autoCloseAfter <= 0) return;
    setTimeout(() => {
      router.back();
      onAutoClose?.();
    }, autoCloseAfter);
  },

  /** Without the screen that lies below the modal it closes whatever is in front, which may be another. */
  hide: (below?: Href) => (below ? router.dismissTo(below) : router.back()),

  /** The modal lies on the root stack, where `router.replace` would mount the whole app a second time. */
  replace(route: Href, below?: Href) {
    loadingModal.hide(below);
    router.push(route);
  },
};

export const useLoadingModal = () => loadingModal;
