import { MutationObserver, onlineManager, QueryObserver } from "@tanstack/react-query";
import { queryClient } from "./queryClient";
import { onlyOnDemand } from "./repeatFailedReads";

beforeEach(() => queryClient.mount());
afterEach(() => {
  onlineManager.setOnline(true);
  queryClient.clear();
  queryClient.unmount();
});

const soon = () => new Promise(setImmediate);

test.each([
  ["active queries are refetched on reconnect, even if fresh", {}, 2],
  ["a query that is billed or shows a secret is not", onlyOnDemand, 1],
])("%s", async (_, meta, reads) => {
  const queryFn = jest.fn(async () => "balance");
  const options = { queryKey: ["balance"], queryFn, meta };
  const stop = new QueryObserver(queryClient, options).subscribe(() => {});
  await soon();
  onlineManager.setOnline(false);
  expect(queryFn).toHaveBeenCalledTimes(1);
  onlineManager.setOnline(true);
  await soon();
  expect(queryFn).toHaveBeenCalledTimes(reads);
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
