import type { Transaction, VersionedTransaction } from "@solana/web3.js";
import { logger } from "@/core/logger";
import { checkAllowance as hasAllowance } from "@/features/swap/evm/service";
import {
  pollIrisAttestation,
  type CctpClaimAttestation,
} from "@/features/transfers/cctp/attestation";
import { buildEvmBurnCalls, buildEvmClaimCalls } from "@/features/transfers/cctp/evmCalls";
import { getCctpTransferFee, reattestCctpMessage } from "@/features/transfers/cctp/fees";
import { fetchIris } from "@/features/transfers/cctp/iris";
import {
  CCTP_CONFIG_EVM,
  CCTP_CONFIG_SOLANA,
  getIrisBaseUrlForRoute,
  type CctpRoute,
} from "@/features/transfers/cctp/routes";
import {
  buildSolanaDepositForBurnTransaction,
  buildSolanaReceiveMessageTransactionV0,
  readClaimTable,
  toExpectedInstructions,
} from "@/features/transfers/cctp/solanaTransactions";
import { toBigNumber } from "@/i18n/format";
import type { KernelClient } from "@/wallet/evm/smartAccount";
import type { PaymentOptions } from "@/wallet/payments/payOnce";
import { getSolanaConnection } from "@/wallet/solana/connection";
import { payCosigned } from "@/wallet/solana/cosigned";
import { sendTransaction, type SolanaWallet } from "@/wallet/solana/sender";
import type { useSolanaFee } from "@/wallet/solana/useSolanaFee";

const log = logger.child({ hook: "useCCTPOperations" });

export interface Burn {
  /** In base units of USDC. */
  amount: bigint;
  destinationAddress: string;
}

export type Claim = CctpClaimAttestation & { destinationAddress: string };

export type AllowanceVerdict = { allowed: true } | { allowed: false; reason: string };

interface Senders {
  kernelClient: KernelClient | undefined;
  solanaWallet: SolanaWallet | undefined;
  fee: ReturnType<typeof useSolanaFee>;
}

/** Whether Circle still has room for a fast transfer of this amount. */
export const checkAllowance = (route: CctpRoute, amount: bigint): Promise<AllowanceVerdict> =>
  fetchIris(
    `${getIrisBaseUrlForRoute(route)}/v2/fastBurn/USDC/allowance`,
    async (response): Promise<AllowanceVerdict> => {
      if (!response.ok) throw new Error("Failed to fetch allowance");
      const { allowance } = (await response.json()) as { allowance: number };
      if (toBigNumber(allowance).shiftedBy(6).gte(String(amount))) return { allowed: true };
      return {
        allowed: false,
        reason: `Insufficient fast transfer allowance: ${allowance} USDC`,
      };
    },
  );

export function pollAttestation(route: CctpRoute, burnTxHash: string) {
  log.info("Polling attestation", { burnTxHash });
  return pollIrisAttestation({
    sourceDomain: route.sourceDomain,
    // The hash may have been typed by hand, and becomes part of a URL.
    transactionHash: encodeURIComponent(burnTxHash.trim()),
    irisBaseUrl: getIrisBaseUrlForRoute(route),
    onPending: (nonce) =>
      void reattestCctpMessage(route, nonce).catch((error: unknown) =>
        log.warn("Re-attest failed", error),
      ),
  });
}

/** Burn and claim resolve to their hashes once confirmed. Each is made only once under its payment's id. */
export function createCctpOperations(
  route: CctpRoute,
  { kernelClient, solanaWallet, fee }: Senders,
) {
  const { usdcMint } = CCTP_CONFIG_SOLANA[route.solanaNetwork];

  function evmClient() {
    if (!kernelClient) throw new Error("ZeroDev not ready");
    return kernelClient;
  }

  async function solanaParties(notReady: string) {
    if (!solanaWallet) throw new Error("Turnkey signer not ready");
    const { feePayer, address: owner } = solanaWallet;
    if (!feePayer) throw new Error("Solana fee payer not configured");
    if (fee.isConfigLoading || fee.isConfigError) throw new Error(notReady);
    const connection = await getSolanaConnection(route.solanaNetwork);

    async function withFee<Built extends Transaction | VersionedTransaction>(transaction: Built) {
      const quote = await fee.getQuote(transaction);
      if (!fee.isPaymentNeeded(quote)) return transaction;
      return fee.injectFeePayment(connection, transaction, quote, usdcMint, owner);
    }
    return { wallet: solanaWallet, parties: { route, connection, feePayer, owner }, withFee };
  }

  async function circleFee(amount: bigint) {
    const { maxFee, minFinalityThreshold } = await getCctpTransferFee(route, amount);
    log.info("Fee calculation", { maxFee: String(maxFee), minFinalityThreshold });
    return { maxFee, minFinalityThreshold };
  }

  async function burnOnBase(burn: Burn, payment: PaymentOptions) {
    const client = evmClient();
    // Without the lookup table the claim can't be built, so nothing may be burned.
    await readClaimTable(route, await getSolanaConnection(route.solanaNetwork));
    const { usdcAddress, tokenMessengerAddress } = CCTP_CONFIG_EVM[route.evmNetwork];
    const [limits, skipApprove] = await Promise.all([
      circleFee(burn.amount),
      hasAllowance(
        route.evmNetwork,
        usdcAddress,
        client.account.address,
        tokenMessengerAddress,
        burn.amount,
      ),
    ]);
    const calls = await buildEvmBurnCalls({ route, ...burn, ...limits, skipApprove });
    const { hash } = await client.pay(calls, payment);
    log.info("Burn tx sent", { hash, skipApprove });
    return hash;
  }

  async function burnOnSolana(burn: Burn, payment: PaymentOptions) {
    const { wallet, parties, withFee } = await solanaParties("Move not ready");
    async function build(amount: bigint) {
      const limits = await circleFee(amount);
      return buildSolanaDepositForBurnTransaction({ ...parties, ...burn, ...limits, amount });
    }

    const { signature } = await sendTransaction(wallet, false, payment, async () => {
      let built = await build(burn.amount);
      const quote = await fee.getQuote(built.transaction);
      const cost = fee.isPaymentNeeded(quote) && fee.calculatePayment(quote, usdcMint)?.amount;
      if (cost) {
        if (burn.amount <= cost) throw new Error("Burn amount too small after fee deduction");
        built = await build(burn.amount - cost);
      }
      const transaction = cost ? await withFee(built.transaction) : built.transaction;
      transaction.partialSign(built.messageAccount);
      return {
        transaction,
        expectedInstructions: toExpectedInstructions(transaction.instructions),
      };
    });
    log.info("Solana burn tx sent", { signature });
    return signature;
  }

  const claimOnBase = async (claim: Claim, payment: PaymentOptions) =>
    evmClient().pay(await buildEvmClaimCalls({ route, ...claim }), payment);

  async function claimOnSolana(claim: Claim, payment: PaymentOptions) {
    const { wallet, parties, withFee } = await solanaParties("CCTP not ready");
    async function build() {
      const { transaction, lastValidBlockHeight } = await buildSolanaReceiveMessageTransactionV0({
        ...parties,
        ...claim,
      });
      return { transaction: await withFee(transaction), lastValidBlockHeight };
    }
    return payCosigned(wallet, build, payment);
  }

  return {
    isReady: Boolean(kernelClient && solanaWallet?.feePayer && fee.config),

    burn(burn: Burn, payment: PaymentOptions) {
      const { direction } = route;
      log.info("Starting burn", { ...burn, amount: String(burn.amount), direction });
      return (route.sourceChain === "base" ? burnOnBase : burnOnSolana)(burn, payment);
    },

    async claim(claim: Claim, payment: PaymentOptions) {
      log.info("Starting claim", { direction: route.direction });
      try {
        const send = route.destinationChain === "base" ? claimOnBase : claimOnSolana;
        return (await send(claim, payment)).hash;
      } catch (error) {
        log.error("Claim failed", error);
        throw error;
      }
    },
  };
}
