import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { cardTransactionService } from "./service";

const sandbox = useSandbox();
beforeAll(() => signIn(sandbox, "ann"));

test("null is an empty list, unless the reply tells of a failure or holds nothing", async () => {
  const read = (body: object) => {
    sandbox.fault({ path: "/backend/vevozavo/transactions", status: 200, body });
    return cardTransactionService.getTransactions();
  };
  expect(await read({ success: true, data: null })).toEqual([]);
  await expect(read({ success: false, data: null })).rejects.toThrow("No data returned");
  await expect(read({ success: true })).rejects.toThrow("No data returned");
});
