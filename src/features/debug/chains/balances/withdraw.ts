import { logger } from "@/core/logger";
import { toast } from "@/ui/toast/toast";
import { NATIVE_TOKEN_ADDRESS, type AssetBalance } from "@/wallet/balances/holding";
import { baseUnitsOf } from "@/wallet/payments/baseUnits";
import { OutcomeUnknown, type PaymentOutcome } from "@/wallet/payments/outcomes";
import type { Pay } from "@/wallet/payments/pay";
import { failureText } from "../../failure";
import { confirmed, NOT_CONFIRMED } from "../../payments";

const log = logger.child({ component: "MultiChainBalanceView" });

export const WITHDRAW_FLOW = "debug-withdraw";

export type Asset = Pick<
  AssetBalance,
  "chainId" | "networkType" | "tokenAddress" | "symbol" | "decimals"
>;

/** Sends a typed amount on either chain, and tells the user how it ended. */
export async function withdraw(
  { pay, isReady }: { pay: Pay; isReady: boolean },
  { chainId, networkType, tokenAddress, symbol, decimals }: Asset,
  amount: string,
  toAddress: string,
): Promise<PaymentOutcome["status"]> {
  const asset = { chainId, networkType, tokenAddress, symbol, decimals };
  log.info("Starting withdraw", { ...asset, amount, toAddress });
  const [wallet, coin, token] =
    networkType === "EVM" ? ["EVM", "ETH", "ERC20"] : ["Solana", "SOL", "SPL token"];
  const label = `${amount} ${symbol}`;
  try {
    if (!isReady) throw new Error(`${wallet} wallet not initialized`);
    const transfer = { toAddress, tokenAddress, amount: baseUnitsOf(amount, decimals) };
    const payment = { flow: WITHDRAW_FLOW, label, transfer, confirmedAt: Date.now() };
    const { hash, userOpHash } = confirmed(await pay(payment));
    if (userOpHash) log.info("User operation sent", { userOpHash });
    log.info(`${tokenAddress === NATIVE_TOKEN_ADDRESS ? coin : token} transfer completed`, {
      hash,
    });
    toast.success("Success", `Withdrew ${label}`);
    return "confirmed";
  } catch (error) {
    const message = failureText(error);
    if (error instanceof OutcomeUnknown) {
      toast.info(NOT_CONFIRMED, message);
      return "unknown";
    }
    log.error("Withdraw failed", error);
    toast.error("Withdraw Failed", message);
    return "failed";
  }
}
