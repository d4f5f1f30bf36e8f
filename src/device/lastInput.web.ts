import { withoutHiddenMarks } from "./hiddenMarks";

/* A browser lets React draw after each key and press. */

export const noteKeys = (onChangeText: ((text: string) => void) | undefined) => (text: string) =>
  onChangeText?.(withoutHiddenMarks(text));

export const useNewest = <Callback>(callback: Callback) => callback;
