import { gt, isValidNumber } from "@/i18n/format";
import type { NetworkType } from "@/wallet/chains";
import { isValidEvmAddress } from "@/wallet/evm/address";
import { isValidSolanaAddress } from "@/wallet/solana/address";
import type { BridgeInfo } from "../bridge/bridgeInfo";

export const isAddressOf = (network: NetworkType, text: string) =>
  network === "SOLANA" ? isValidSolanaAddress(text) : isValidEvmAddress(text);

interface WithdrawForm {
  /** In whole tokens, as typed. */
  amount: string;
  walletAddress: string;
  network: NetworkType;
  /** Of the token on the chosen chain; "--" while nobody knows it. */
  balance: string;
  isUsdc: boolean;
  bridge: BridgeInfo;
}

interface WithdrawButton {
  action: "insufficient" | "move" | "continue";
  isEnabled: boolean;
}

/** What the main button says. An unknown balance makes it wait: it is no reason to refuse or to move. */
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
  // Where the money has to move first, nobody needs to know yet where it goes.
  if (bridge.needsBridge) return { action: "move", isEnabled: true };
  const isKnown = isValidNumber(balance) && !bridge.isUnknown;
  return {
    action: "continue",
    isEnabled: amount !== "" && isKnown && isAddressOf(network, walletAddress),
  };
}
