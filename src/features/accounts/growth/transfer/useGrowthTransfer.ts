import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Address } from "viem";
import { useWalletAddresses } from "@/wallet/addresses";
import type { PaymentOutcome } from "@/wallet/payments/outcomes";
import { usePayment } from "@/wallet/payments/usePayment";
import type { GrowthAccount } from "../../growthAccounts";
import { growthKeys } from "../queries";
import { buildPayment, failureText, sendTransfer, type GrowthTransfer } from "./sendTransfer";

export type GrowthTransferStatus = "idle" | "pending" | "success" | "error" | "unknown";

const statuses = { confirmed: "success", failed: "error", unknown: "unknown" } as const;
const idle = { status: "idle", error: null } as const;

export function useGrowthTransfer(account: GrowthAccount) {
  const client = useQueryClient();
  const owner = useWalletAddresses().evmAddress as Address | undefined;
  const { pay, prepare, isReady } = usePayment("base");
  const [state, setState] = useState<{ status: GrowthTransferStatus; error: string | null }>(idle);

  async function send(transfer: GrowthTransfer): Promise<PaymentOutcome> {
    setState({ status: "pending", error: null });
    const outcome = await sendTransfer(pay, account, owner, transfer);
    const error = outcome.status === "failed" ? failureText(outcome.error) : null;
    setState({ status: statuses[outcome.status], error });
    // Also after a failure, whose cause may be that the balances on the screen were out of date.
    for (const queryKey of [
      growthKeys.position(account.vaultAddress, owner ?? ""),
      ["portfolio"],
    ]) {
      void client.invalidateQueries({ queryKey });
    }
    return outcome;
  }

  return {
    ...state,
    isReady,
    prepare: async (transfer: GrowthTransfer) =>
      prepare(await buildPayment(account, owner, transfer)),
    deposit: (amount: bigint, label?: string) => send({ direction: "deposit", amount, label }),
    withdraw: (amount: bigint, profitRatio?: number, label?: string) =>
      send({ direction: "withdraw", amount, profitRatio, label }),
    reset: () => setState(idle),
  };
}
