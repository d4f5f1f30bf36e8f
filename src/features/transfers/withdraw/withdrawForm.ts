import { gt, isValidNumber } from "@/i18n/format";
import type { NetworkType } from "@/wallet/chains";
import { isValidEvmAddress } from "@/wallet/evm/address";
import { isValidSolanaAddress } from "@/wallet/solana/address";
import type { BridgeInfo } from "../bridge/bridgeInfo";

export const isAddressOf = (network: NetworkType, text: string) =>
  network === "SOLANA" ? isValidSolanaAddress(text) : isValidEvmAddress(text);

interface WithdrawForm {
  /** In whole tokens. */
  amount: string;
  walletAddress: string;
  network: NetworkType;
  /** The token's balance on the chosen chain; "--" while it is unknown. */
  balance: string;
  isUsdc: boolean;
  bridge: BridgeInfo;
}

interface WithdrawButton {
  action: "insufficient" | "move" | "continue";
  isEnabled: boolean;
}

/** The main button's state. An unknown balance disables it, and never reads as insufficient. */
export function withdrawButtonOf({
  amount,
  walletAddress,
  network,
  balance,
  isUsdc,
  bridge,
}: WithdrawForm): WithdrawButton {
  const isTooMuch = isUsdc ? bridge.insufficientTotal : gt(amount, balance);
  if (isTooMuch) return { action: "insufficient", isEnabled: false };
  // A move doesn't need the withdrawal address yet.
  if (bridge.needsBridge) return { action: "move", isEnabled: true };
  const isKnown = isValidNumber(balance) && !bridge.isUnknown;
  return {
    action: "continue",
    isEnabled: amount !== "" && isKnown && isAddressOf(network, walletAddress),
  };
}
