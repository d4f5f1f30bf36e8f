import { MutationObserver, onlineManager, QueryObserver } from "@tanstack/react-query";
import { queryClient } from "./queryClient";

beforeEach(() => queryClient.mount());
afterEach(() => {
  onlineManager.setOnline(true);
  queryClient.clear();
  queryClient.unmount();
});

const soon = () => new Promise(setImmediate);

test("active queries are refetched on reconnect, even if fresh", async () => {
  const queryFn = jest.fn(async () => "balance");
  const stop = new QueryObserver(queryClient, { queryKey: ["balance"], queryFn }).subscribe(
    () => {},
  );
  await soon();
  onlineManager.setOnline(false);
  expect(queryFn).toHaveBeenCalledTimes(1);
  onlineManager.setOnline(true);
  await soon();
  expect(queryFn).toHaveBeenCalledTimes(2);
  stop();
});

test("a mutation fails at once while offline and is not sent later", async () => {
  onlineManager.setOnline(false);
  const mutationFn = jest.fn(() => Promise.reject(new TypeError("Network request failed")));
  const payment = new MutationObserver(queryClient, { mutationFn, retry: false });
  await expect(payment.mutate()).rejects.toThrow("Network request failed");
  onlineManager.setOnline(true);
  await soon();
  expect(mutationFn).toHaveBeenCalledTimes(1);
});
