import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { executeCardReplace } from "./replacement";

const sandbox = useSandbox();
beforeAll(() => signIn(sandbox, "ann"));

test("an older card that is cancelled isn't taken for the new one, or a stolen card would stay alive", async () => {
  const path = "/backend/vevozavo/card";
  const data = { id: "older", status: "canceled" };
  sandbox.fault({ method: "GET", path, status: 200, body: { success: true, data }, times: 9 });
  const { newCard } = await executeCardReplace("stolen");
  expect(newCard?.status).toBe("active");
});
