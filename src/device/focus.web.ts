import { type View } from "react-native";

/** Moves the keyboard's focus to a view, unless something inside it (a text field) has taken it already. */
export function moveFocus(view: View) {
  const element = view as unknown as HTMLElement;
  // What has no name is announced by its first line.
  const [firstLine = ""] = element.innerText.trim().split("\n");
  if (!element.hasAttribute("aria-label")) element.setAttribute("aria-label", firstLine);
  if (!element.contains(document.activeElement)) element.focus({ preventScroll: true });
}

export function holdFocus() {
  const held = document.activeElement;
  return () => {
    if (held instanceof HTMLElement && held.isConnected) held.focus({ preventScroll: true });
  };
}
