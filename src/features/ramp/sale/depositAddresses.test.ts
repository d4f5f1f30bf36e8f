import { queryClient } from "@/core/queryClient";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { onramperKeys } from "../intents/queries";
import { isDepositAddress } from "./depositAddresses";

const sandbox = useSandbox();
beforeAll(() => signIn(sandbox, "ann"));
beforeEach(() => queryClient.clear());
afterEach(() => sandbox.clearFaults());

const path = "/backend/v1/onramper/intents";
const deposit = "0xAb5801a7D398351b8bE11C439e05C5B3259aeC9B";

test("the deposit address of an own sale is known, in any spelling", async () => {
  const sale = { id: "a", type: "SELL", offrampDetails: { providerWalletAddress: deposit } };
  const data = { items: [{ id: "b", type: "BUY" }, sale] };
  sandbox.fault({ path, status: 200, body: { success: true, data } });
  expect(await isDepositAddress(deposit.toLowerCase())).toBe(true);
  expect(await isDepositAddress("0x70997970c51812dc3a010c7d01b50e0d17dc79c8")).toBe(false);
});

test("everybody can be paid while the list of sales can't be read", async () => {
  queryClient.setQueryDefaults(onramperKeys.intents(), { retryDelay: 1 });
  sandbox.fault({ path, status: 502, times: Infinity });
  expect(await isDepositAddress(deposit)).toBe(false);
});
