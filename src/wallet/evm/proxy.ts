import type { HttpTransport } from "viem";
import { BACKEND_API_URL } from "@/core/constants";
import { logger } from "@/core/logger";
import { tokenManager } from "@/core/session/tokenManager";
import { ChainIdToBackendName } from "../chains";
import { loadEvm } from "../libraries";

/*
 * The backend's way to the provider that carries the users' operations and pays for them.
 */

const log = logger.child({ module: "paymasterProxy" });
/** The provider answers an operation only when it has tried it out. */
const patience = 20_000;

/** The step of a transfer plan for which an operation is sent; the backend follows it by these. */
export interface PlanStep {
  planId?: string | undefined;
  stepId?: string | undefined;
}

const sponsored = new Map<number, string>([
  [8453, ChainIdToBackendName.base],
  [84532, ChainIdToBackendName["base-sepolia"]],
]);

export function getProxyPaymasterUrlWithOptions({
  chainId,
  planId,
  stepId,
}: PlanStep & { chainId: number }): string {
  const chainType = sponsored.get(chainId);
  if (!chainType) throw new Error(`Unsupported chain ID: ${chainId}`);
  const query = new URLSearchParams({
    chainType,
    ...(planId && { planId }),
    ...(stepId && { stepId }),
  });
  return `${BACKEND_API_URL}/v1/transaction/paymaster-rpc-proxy?${query.toString()}`;
}

export const getProxyPaymasterUrl = (chainId: number) =>
  getProxyPaymasterUrlWithOptions({ chainId });

async function authenticatedFetch(input: RequestInfo | URL, init?: RequestInit) {
  if (tokenManager.shouldRefresh()) {
    try {
      await tokenManager.forceRefresh();
      log.info("Token refreshed before RPC request");
    } catch (error) {
      log.warn("Token refresh failed, using existing token", error);
    }
  }
  const headers = new Headers(init?.headers);
  headers.set("Content-Type", "application/json");
  const accessToken = tokenManager.getCredentials()?.accessToken;
  if (accessToken) headers.set("Authorization", `Bearer ${accessToken}`);
  else log.warn("No access token available for authenticated RPC request");
  return fetch(input, { ...init, headers });
}

/** Carries JSON-RPC in the name of the signed-in user. */
export async function createAuthenticatedTransport(url: string): Promise<HttpTransport> {
  const { http } = await loadEvm();
  return http(url, { retryCount: 3, timeout: patience, fetchFn: authenticatedFetch });
}

export const createAuthenticatedTransportWithPlan = (options: PlanStep & { chainId: number }) =>
  createAuthenticatedTransport(getProxyPaymasterUrlWithOptions(options));
