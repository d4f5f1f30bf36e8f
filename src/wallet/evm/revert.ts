/** The ABI encoding of Solidity's `Error(string)`: selector, offset, length, text. */
const errorString = /0x08c379a0[\da-f]{64}([\da-f]{64})([\da-f]*)/gi;

/** Replaces revert data in a bundler's message by the text that it encodes. */
export const decodeRevertData = (message: string): string =>
  message.replace(errorString, (data, length: string, text: string) => {
    try {
      const bytes = text.slice(0, 2 * Number.parseInt(length, 16));
      return decodeURIComponent(bytes.replace(/../g, "%$&"));
    } catch {
      return data; // The bytes are not UTF-8.
    }
  });

/** The contract's reason for a revert, which a bundler may put in `message` or `data` of its error. */
export function revertReasonOf(error: unknown): string | undefined {
  for (let cause = error; cause instanceof Object; cause = (cause as Error).cause) {
    const { message, data } = cause as { message?: unknown; data?: unknown };
    const [found] = JSON.stringify([message, data ?? null]).match(errorString) ?? [];
    if (found) return decodeRevertData(found);
  }
  return undefined;
}
