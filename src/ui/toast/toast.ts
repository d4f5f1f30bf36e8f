export type ToastKind =
  "success" | "error" | "info" | "celebration" | "vaultUnlock" | "systemSuccess" | "systemError";

export type ToastPosition = "top" | "bottom";

export interface Toast {
  type: ToastKind;
  text1: string;
  text2?: string | undefined;
  position: ToastPosition;
}

interface Host {
  show: (toast: Toast) => void;
  hide: () => void;
}

let hosts: Host[] = [];

/** Registers a host. The most recently mounted one shows the toasts. */
export function addToastHost(host: Host): () => void {
  hosts = [...hosts, host];
  return () => {
    hosts = hosts.filter((other) => other !== host);
  };
}

const show = (type: ToastKind, text1: string, text2?: string, position: ToastPosition = "top") =>
  hosts.at(-1)?.show({ type, text1, text2, position });

export const hideToast = () => hosts.at(-1)?.hide();

/** Short notices that disappear by themselves. Errors and rewards always appear at the top. */
export const toast = {
  success: (text1: string, text2?: string, position?: ToastPosition) =>
    show("success", text1, text2, position),
  error: (text1: string, text2?: string, _position?: ToastPosition) => show("error", text1, text2),
  info: (text1: string, text2?: string, position?: ToastPosition) =>
    show("info", text1, text2, position),
  celebration: (text1: string, text2?: string, _position?: ToastPosition) =>
    show("celebration", text1, text2),
  vaultUnlock: (text1: string, text2?: string, _position?: ToastPosition) =>
    show("vaultUnlock", text1, text2),
  systemSuccess: (text1: string, position?: ToastPosition) =>
    show("systemSuccess", text1, undefined, position),
  systemError: (text1: string, position?: ToastPosition) =>
    show("systemError", text1, undefined, position),
};
