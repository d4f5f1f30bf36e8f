import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { cardOperationService } from "./service";

const sandbox = useSandbox();
beforeAll(() => signIn(sandbox, "ann"));

test.each([
  { limit: null },
  { limit: {} },
  { limit: { amount: null, frequency: null } },
  { limit: { amount: "50000" } },
])("a card with %j can be used", async (fields) => {
  const data = { id: "1", status: "active", ...fields };
  sandbox.fault({ path: "/backend/vevozavo/card", status: 200, body: { success: true, data } });
  expect(await cardOperationService.getCard()).toEqual(data);
});
