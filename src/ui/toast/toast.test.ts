import { addToastHost, hideToast, toast, type Toast } from "./toast";

const shown: Toast[] = [];
const host = { show: (next: Toast) => void shown.push(next), hide: jest.fn() };

it.each<[string, () => void, Partial<Toast>]>([
  ["top unless asked", () => toast.success("a", "b"), { type: "success", position: "top" }],
  ["where asked", () => toast.info("a", "", "bottom"), { type: "info", position: "bottom" }],
  ["where asked, with one line", () => toast.systemError("a", "bottom"), { position: "bottom" }],
  ["failures at the top", () => toast.error("a", "b", "bottom"), { text2: "b", position: "top" }],
  ["rewards at the top", () => toast.vaultUnlock("a", "b", "bottom"), { position: "top" }],
])("places a toast: %s", (_case, raise, expected) => {
  const remove = addToastHost(host);
  raise();
  remove();
  expect(shown.at(-1)).toMatchObject({ text1: "a", ...expected });
});

it("sends toasts to the newest host, and to the previous one after that is removed", () => {
  const above = { show: jest.fn(), hide: jest.fn() };
  const removeFirst = addToastHost(host);
  const removeAbove = addToastHost(above);
  toast.info("to the one above");
  expect(above.show).toHaveBeenCalledTimes(1);
  removeAbove();
  hideToast();
  expect([host.hide.mock.calls.length, above.hide.mock.calls.length]).toEqual([1, 0]);
  removeFirst();
  expect(() => toast.info("to nobody")).not.toThrow();
});
