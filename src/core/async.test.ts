import { debounceAsync, abortAfter, sleep, withTimeout } from "./async";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const outcome = (promise: Promise<unknown>) =>
  promise.then(
    (value) => value,
    (error: Error) => `${error.name}: ${error.message}`,
  );

test("only the last of several calls runs", async () => {
  const run = jest.fn(async (text: string) => text.toUpperCase());
  const search = debounceAsync(run, 300);
  const calls = ["a", "an", "ann"].map((text) => outcome(search(text)));
  await jest.advanceTimersByTimeAsync(300);
  expect(await Promise.all(calls)).toEqual([
    "DebounceError: debounced",
    "DebounceError: debounced",
    "ANN",
  ]);
  expect(run).toHaveBeenCalledTimes(1);
});

test("a call during a run rejects the running call's promise and runs afterwards", async () => {
  const search = debounceAsync((text: string) => sleep(500).then(() => text), 300);
  const first = outcome(search("old"));
  await jest.advanceTimersByTimeAsync(700);
  const second = outcome(search("new"));
  // The old run ends here, while the new call still waits.
  await jest.advanceTimersByTimeAsync(150);
  await jest.advanceTimersByTimeAsync(650);
  expect([await first, await second]).toEqual(["DebounceError: debounced", "new"]);
});

test("cancel rejects the waiting call, and does nothing when idle", async () => {
  const run = jest.fn(async () => "done");
  const search = debounceAsync(run, 300);
  search.cancel();
  const call = outcome(search());
  search.cancel();
  await jest.advanceTimersByTimeAsync(1000);
  expect(await call).toBe("DebounceError: cancelled");
  expect(run).not.toHaveBeenCalled();
});

test("a timeout gives the fallback, and an earlier failure still rejects", async () => {
  const late = withTimeout(sleep(500), 100, "fallback");
  const failed = outcome(withTimeout(Promise.reject(new Error("no")), 100, "fallback"));
  await jest.advanceTimersByTimeAsync(100);
  expect([await late, await failed]).toEqual(["fallback", "Error: no"]);
});

test("a request without a reply is aborted", async () => {
  const silent = (signal: AbortSignal) =>
    new Promise((_, fail) => signal.addEventListener("abort", () => fail(new Error("aborted"))));
  const late = outcome(abortAfter(100, silent));
  const failed = outcome(abortAfter(100, () => Promise.reject(new Error("no"))));
  await jest.advanceTimersByTimeAsync(100);
  expect(await Promise.all([late, failed])).toEqual(["Error: Request timeout", "Error: no"]);
  expect(jest.getTimerCount()).toBe(0);
});
