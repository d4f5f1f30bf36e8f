import type { AssetTransfer } from "@/core/indexer/transfers";
import type { CctpBurn, CctpClaim, Exchange } from "@/core/indexer/records";
import type { LuckyDrawGroup, LuckyDrawType } from "@/features/luckydraw/model";
import type { ChainId } from "@/wallet/chains";
import type { TransferView } from "../history/classification";

/** A transfer and the lookups that have landed so far. Any of them may come late or never. */
export interface TxFacts extends TransferView {
  transfer: AssetTransfer;
  chainId: ChainId;
  draw?: LuckyDrawGroup | null | undefined;
  burn?: CctpBurn | null | undefined;
  claim?: CctpClaim | null | undefined;
  exchange?: Exchange | null | undefined;
  /** The swap's other token. */
  otherToken?: TransferView["token"] | undefined;
}

export interface ExplorerLink {
  txHash: string;
  explorerUrl: string | null;
}

export interface CctpFacts {
  fromNetwork: string | null;
  toNetwork: string | null;
  maxFee: string | null;
  moveFee: string | null;
}

export interface OnChainTransfer extends ExplorerLink {
  variant: "ON_CHAIN_TRANSFER";
  network: string;
  counterpartyAddress: string | null;
  /** The address may imitate a friend's, or is a vault's, which keeps what is sent to it. It is not to be copied. */
  isUnsafeToPay: boolean;
  cctp: CctpFacts | null;
}

/** A text is empty while the swap's record or one of its tokens is unknown. */
export interface SwapOrder extends ExplorerLink {
  variant: "SWAP_ORDER";
  /** Null while the transfer's token is unknown. */
  side: "buy" | "sell" | null;
  pairLabel: string;
  baseSymbol: string;
  quoteSymbol: string;
  baseAmount: string;
  quoteAmount: string;
  exchangeRate: string | null;
  swapSource: string | null;
}

export interface LuckyDrawClaimed {
  variant: "LUCKY_DRAW_CLAIMED";
  rewardFrom: string | null;
  rewardAmount: string;
  subtype: "prize_won" | "frozen_returned" | "unknown";
}

export interface LuckyDrawCreated {
  variant: "LUCKY_DRAW_CREATED";
  /** Null until the draw is known. */
  drawType: LuckyDrawType | null;
  totalPrizePool: string;
  splitMethod: "EQUAL" | "RANDOM" | null;
  numberOfWinners: number;
  rewardPerWinner: string | null;
  entryLimit: { joined: number; max: number | null };
  drawTime: string | null;
}

export interface CardTransfer extends ExplorerLink {
  variant: "CARD";
  direction: "deposit" | "withdrawal";
}

export type TxVariantFacts =
  OnChainTransfer | SwapOrder | LuckyDrawClaimed | LuckyDrawCreated | CardTransfer;
export type TxDetailVariant = TxVariantFacts["variant"];

export type TxDetail<Facts extends TxVariantFacts = TxVariantFacts> = Facts & {
  id: string;
  chainId: ChainId;
  /** The indexer knows only what has happened. */
  status: "completed";
  blockTimestamp: string;
  isIncoming: boolean;
  amountSign: "+" | "-";
  amountDisplay: string;
  amountSubDisplay: string | null;
  title: string;
};
