import { MutationObserver, onlineManager, QueryObserver } from "@tanstack/react-query";
import { queryClient } from "./queryClient";

beforeEach(() => queryClient.mount());
afterEach(() => {
  onlineManager.setOnline(true);
  queryClient.clear();
  queryClient.unmount();
});

const soon = () => new Promise(setImmediate);

test("what is on the screen is read again when the network comes back, however fresh it is", async () => {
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

test("a payment without a network fails at once, and isn't made later", async () => {
  onlineManager.setOnline(false);
  const mutationFn = jest.fn(() => Promise.reject(new TypeError("Network request failed")));
  const payment = new MutationObserver(queryClient, { mutationFn, retry: false });
  await expect(payment.mutate()).rejects.toThrow("Network request failed");
  onlineManager.setOnline(true);
  await soon();
  expect(mutationFn).toHaveBeenCalledTimes(1);
});
