import { useSandbox } from "@/core/testing/sandbox";
import { COMMON_EVENTS, emitter } from "@/core/events";
import { configureApiClient } from "@/core/session/renewal";
import { tokenManager } from "@/core/session/tokenManager";
import session from "../../../sandbox/services/session";
import { operationEnd, readReceipt } from "./operations";
import {
  createAuthenticatedTransport,
  getProxyPaymasterUrl,
  getProxyPaymasterUrlWithOptions,
} from "./proxy";
import { loadEvm } from "../libraries";

const sandbox = useSandbox();

test.each([
  [{ chainId: 8453 }, "?chainType=BASE_MAINNET"],
  [{ chainId: 84532, planId: "p 1", stepId: "" }, "?chainType=BASE_SEPOLIA&planId=p+1"],
  [{ chainId: 84532, planId: "p", stepId: "s" }, "?chainType=BASE_SEPOLIA&planId=p&stepId=s"],
])("the proxy's address for %p", (options, query) => {
  expect(new URL(getProxyPaymasterUrlWithOptions(options)).search).toBe(query);
});

test("only Base is sponsored", () => {
  expect(() => getProxyPaymasterUrl(1)).toThrow("Unsupported chain ID: 1");
});

test("an expiring token is refreshed before a request, and still used when the refresh fails", async () => {
  const credentials = sandbox.world
    .use(session)
    .signIn(sandbox.world.people[0]!, { expiresIn: 100 });
  await tokenManager.setCredentials(credentials);
  const { createClient } = await loadEvm();
  const { bundlerActions } = await import("viem/account-abstraction");
  const transport = await createAuthenticatedTransport(getProxyPaymasterUrl(84532));
  const client = createClient({ transport }).extend(bundlerActions);
  const tokenOfRequest = async () => {
    await readReceipt(client, `0x${"12".repeat(32)}`);
    return sandbox.requests.at(-1)!.headers["authorization"]!.replace("Bearer ", "");
  };

  configureApiClient();
  sandbox.fault({ path: "/backend/v1/auth/login/refresh", drop: "request", times: 2 });
  expect(await tokenOfRequest()).toBe(credentials.accessToken);
  const renewed = await tokenOfRequest();
  expect(renewed).not.toBe(credentials.accessToken);
  expect(renewed).toBe(tokenManager.getCredentials()?.accessToken);
});

test("a rejected token asks for a refresh, as on the backend's other routes", async () => {
  const onAuthError = jest.fn();
  emitter.on(COMMON_EVENTS.AuthError, onAuthError);
  sandbox.fault({ path: "/backend/v1/transaction/paymaster-rpc-proxy", status: 401 });
  await expect(operationEnd({ operations: [`0x${"12".repeat(32)}`] })).rejects.toThrow();
  expect(onAuthError).toHaveBeenCalledTimes(1);
});
