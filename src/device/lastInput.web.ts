/* A browser lets React draw after each key and press. */

export const noteKeys = (onChangeText: ((text: string) => void) | undefined) => onChangeText;

export const useNewest = <Callback>(callback: Callback) => callback;
