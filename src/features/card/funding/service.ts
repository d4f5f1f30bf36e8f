import type { Address, Hex } from "viem";
import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { baseUnits, evmAddress } from "@/core/api/schemas";
import { unwrapData } from "@/core/api/unwrap";
import { sleep } from "@/core/async";
import { logger } from "@/core/logger";
import { config } from "@/wallet/networkConfig";

export interface CollateralContract {
  chainId: number;
  depositAddress: Address;
  /** The coordinator contract, to which withdrawals are sent. */
  controllerAddress: Address;
  tokens: unknown[];
}

export interface WithdrawalParams {
  chainId: number;
  token: Address;
  /** In cents. */
  amount: string;
  adminAddress: Address;
  recipientAddress: Address;
}

/** Signature and parameters are there once the status is "ready". */
export interface WithdrawalSignature {
  status: string;
  /** In seconds. */
  retryAfter?: number;
  expiresAt?: string | number;
  signature: { data: Hex };
  parameters: [
    proxy: Address,
    unread: unknown,
    baseUnits: string | number,
    unread: unknown,
    expiry: string | number,
    salt: number[],
    ...unread: unknown[],
  ];
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /vevozavo/collateral/contracts": {
      query: { syncWithRemote: boolean };
      data: CollateralContract[];
    };
    "GET /vevozavo/collateral/withdrawal-signature": {
      query: WithdrawalParams;
      data: WithdrawalSignature;
    };
  }
}

const log = logger.child({ service: "CollateralService" });

const anything = z.unknown();
const salt = z.array(z.int().min(0).max(255)).length(32);
const signatureReply = z.union([
  z.object({ status: anything.refine((status) => status !== "ready") }),
  z.object({
    signature: z.object({ data: z.string().regex(/^0x[0-9a-f]+$/i) }),
    // zod finds a rest given as the second argument by `Symbol.hasInstance`, which Hermes may ignore.
    parameters: z
      .tuple([evmAddress, anything, baseUnits, anything, baseUnits, salt])
      .rest(anything),
  }),
]);

/** Only the contract of the app's own chain is checked: those of others may have other addresses. */
const contractsReply = z.array(
  z.union([
    z.object({ chainId: anything.refine((id) => id !== config.chain.id) }),
    z.object({ depositAddress: evmAddress, controllerAddress: evmAddress }),
  ]),
);

const getWithdrawalSignature = async (query: WithdrawalParams) =>
  unwrapData(
    await fetchClient.GET("/vevozavo/collateral/withdrawal-signature", { params: { query } }),
    "No data returned from getWithdrawalSignature",
    signatureReply,
  );

const isSignatureReady = ({ status }: WithdrawalSignature) => status === "ready";
const isSignaturePending = ({ status }: WithdrawalSignature) => status === "pending";
const getSignatureExpiration = ({ expiresAt }: WithdrawalSignature) =>
  expiresAt ? new Date(expiresAt) : undefined;

export const collateralService = {
  getCollateralContracts: async (syncWithRemote = false) =>
    unwrapData(
      await fetchClient.GET("/vevozavo/collateral/contracts", {
        params: { query: { syncWithRemote } },
      }),
      "No data returned from getCollateralContracts",
      contractsReply,
    ),

  getContractByChainId: (contracts: CollateralContract[], chainId: number) =>
    contracts.find((contract) => contract.chainId === chainId),
  getSupportedTokens: ({ tokens }: CollateralContract) => tokens,
  isTokenSupported: (_contract: CollateralContract, _token: string) => true,

  getWithdrawalSignature,

  waitForWithdrawalSignature: async (params: WithdrawalParams, maxRetries = 10) => {
    for (let attempt = 1; attempt <= maxRetries; attempt++) {
      const reply = await getWithdrawalSignature(params);
      if (isSignatureReady(reply)) return reply;
      if (!isSignaturePending(reply)) continue;
      const seconds = reply.retryAfter ?? 0;
      log.info("Withdrawal signature is pending", { seconds, attempt, maxRetries });
      await sleep(seconds * 1000);
    }
    throw new Error(`Failed to get withdrawal signature after ${maxRetries} attempts`);
  },

  isSignatureReady,
  isSignaturePending,
  getSignatureExpiration,
  isSignatureExpired: (reply: WithdrawalSignature) =>
    (getSignatureExpiration(reply)?.getTime() ?? Infinity) < Date.now(),
};
