import type { Connection } from "@solana/web3.js";
import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { baseUnits, decimal, solanaAddress } from "@/core/api/schemas";
import { unwrapData } from "@/core/api/unwrap";
import { sleep } from "@/core/async";
import { logger } from "@/core/logger";
import type { ChainId } from "../chains";
import type { PlanStep } from "../evm/proxy";
import { OutcomeUnknown } from "../payments/outcomes";
import type { ExpectedInstruction } from "./encoding";

/*
 * The backend's account that pays for the users' transactions on Solana. Above an exemption it wants its
 * cost back in a token.
 */

export type SolanaChainType = "SOLANA" | "SOLANA_DEVNET";

export interface FeePaymentRatio {
  mintAddress: string;
  symbol: string;
  decimals: number;
  /** Which of the two token programs keeps the token. */
  programId: string;
  /** What one SOL is worth, in base units of the token: an integer as text. */
  unitsPerSol?: string | undefined;
}

export interface FeePaymentConfig {
  chain: SolanaChainType;
  /** What costs no more than this is free. */
  exemptionLamports: number;
  /** What it costs to open one account for a token. */
  ataRentLamports?: number | undefined;
  ratios: FeePaymentRatio[];
}

export interface FeePaymentQuote {
  totalRequiredLamports: number;
  isExempt: boolean;
  /** The transaction holds a payment that covers its cost. */
  hasSufficientSplPayment: boolean;
  ataRentCount: number;
}

interface SignReply {
  signedTransactionBase64: string;
  estimatedFeeLamports: number;
  sent?: { txSignature?: string; error?: string } | null;
}

const path = "/v1/transaction/solana-fee-payer";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/transaction/solana-fee-payer/fee-payment-config": {
      query: { chain: SolanaChainType };
      data: FeePaymentConfig;
    };
    "POST /v1/transaction/solana-fee-payer/fee-payment-quote": {
      body: { transactionBase64: string; chain: SolanaChainType };
      data: FeePaymentQuote;
    };
    "POST /v1/transaction/solana-fee-payer/sign": {
      query: PlanStep;
      body: {
        transactionBase64: string;
        signerAddress: string;
        chain: SolanaChainType;
        sendDirectly: boolean;
        expectedInstructions: ExpectedInstruction[];
      };
      data: SignReply;
    };
  }
}

const log = logger.child({ module: "solanaFeePayer" });
/** Later payments of the same address wait for this one. */
const timeout = 30_000;

export const chainIdToSolanaChainType = (chainId: ChainId): SolanaChainType =>
  chainId === "solana-devnet" ? "SOLANA_DEVNET" : "SOLANA";

const configSchema = z.object({
  exemptionLamports: baseUnits.nullish(),
  ataRentLamports: baseUnits.nullish(),
  ratios: z
    .array(z.object({ mintAddress: solanaAddress, unitsPerSol: decimal.nullish() }))
    .nullish(),
});
const quoteSchema = z.object({ totalRequiredLamports: baseUnits, isExempt: z.boolean() });

export const getFeePaymentConfig = async (chain: SolanaChainType) =>
  unwrapData(
    await fetchClient.GET(`${path}/fee-payment-config`, { params: { query: { chain } } }),
    {
      failed: "Failed to fetch fee payment config",
      missing: "Invalid response from fee payment config API",
    },
    configSchema,
  );

export const getFeePaymentQuote = async ({
  transactionBase64,
  chain = "SOLANA",
}: {
  transactionBase64: string;
  chain?: SolanaChainType | undefined;
}) =>
  unwrapData(
    await fetchClient.POST(`${path}/fee-payment-quote`, {
      body: { transactionBase64, chain },
      timeout,
    }),
    {
      failed: "Failed to fetch fee payment quote",
      missing: "Invalid response from fee payment quote API",
    },
    quoteSchema,
  );

export interface FeePayerSignRequest extends PlanStep {
  /** Signed by the user; only the fee payer's signature is missing. */
  transactionBase64: string;
  signerAddress: string;
  chain: SolanaChainType;
  /** Whether the backend also sends the transaction. */
  sendDirectly?: boolean | undefined;
  /** With these the backend compares what it signs. */
  expectedInstructions?: { programId: string; dataBase64?: string | undefined }[] | undefined;
  /** Given one, the call waits a moment for the transaction that the backend has sent. */
  connection?: Connection | undefined;
}

export interface FeePayerSignResult {
  signedTransactionBase64: string;
  estimatedFeeLamports: number;
  txSignature: string | undefined;
  broadcastError: string | undefined;
  /** Undefined while that is not decided. */
  confirmed: boolean | undefined;
}

/**
 * Has the fee payer sign, and where asked also send. Without a word from the backend nobody knows whether it
 * has sent the transaction: then `OutcomeUnknown` is thrown.
 */
export async function requestSolanaFeePayerSignature({
  transactionBase64,
  signerAddress,
  chain,
  sendDirectly = false,
  expectedInstructions = [],
  connection,
  planId,
  stepId,
}: FeePayerSignRequest): Promise<FeePayerSignResult> {
  const reply = await fetchClient
    .POST(`${path}/sign`, {
      timeout,
      params: { query: { planId: planId || undefined, stepId: stepId || undefined } },
      body: {
        transactionBase64,
        signerAddress,
        chain,
        sendDirectly,
        expectedInstructions: expectedInstructions.map(({ programId, dataBase64 = "" }) => ({
          programId,
          dataBase64,
        })),
      },
    })
    .catch((error: unknown) => {
      throw sendDirectly ? new OutcomeUnknown({ accepted: false }) : error;
    });
  const { response, data } = reply;
  const saysNothing = response.status >= 500 || (response.ok && !(data?.success && data.data));
  if (sendDirectly && saysNothing) throw new OutcomeUnknown({ accepted: false });

  const { signedTransactionBase64, estimatedFeeLamports, sent } = unwrapData(reply, {
    failed: "Fee payer signature request failed",
    missing: "Invalid response from fee payer API",
  });
  const txSignature = sent?.txSignature;
  const confirmed =
    sendDirectly && connection && txSignature
      ? await watchBriefly(connection, txSignature)
      : undefined;
  log.info("Fee payer signature received", {
    txSignature,
    estimatedFeeLamports,
    sendDirectly,
    confirmed,
  });
  return {
    signedTransactionBase64,
    estimatedFeeLamports,
    txSignature,
    broadcastError: sent?.error,
    confirmed,
  };
}

async function watchBriefly(connection: Connection, signature: string) {
  try {
    for (let attempt = 0; attempt < 12; attempt++) {
      const { value } = await connection.getSignatureStatuses([signature]);
      if (value[0]?.err) return false;
      if (["confirmed", "finalized"].includes(value[0]?.confirmationStatus ?? "")) return true;
      await sleep(140);
    }
    return undefined;
  } catch {
    return false;
  }
}

export async function requestSolanaFeePayerSignatureAndBroadcast(
  request: FeePayerSignRequest,
): Promise<string> {
  const { txSignature, broadcastError } = await requestSolanaFeePayerSignature({
    ...request,
    sendDirectly: true,
  });
  if (broadcastError) throw new Error(`Transaction broadcast failed: ${broadcastError}`);
  if (!txSignature) throw new Error("No transaction signature returned from broadcast");
  return txSignature;
}
