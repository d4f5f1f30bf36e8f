import type { AddressLookupResult } from "@/core/addresses";
import type { Exchange } from "@/core/indexer/records";
import type { AssetTransfer } from "@/core/indexer/transfers";

export const me = "0xAbCd000000000000000000000000000000000001";
export const usdc = { symbol: "USDC", decimals: 6, priceUsd: "1" };
export const btc = { symbol: "cbBTC", decimals: 8, priceUsd: "60000" };

/** One end of a transfer: its address and its owner type. */
type End = readonly [address: string | null, ownerType: string | null];

export const ends = {
  me: [me.toLowerCase(), "USER"],
  friend: ["0xfriend", "USER"],
  outside: ["0xoutside", null],
  draw: ["0xdraw", "LUCKYDRAW_VAULT"],
  card: ["0xcard", "VEVOZAVO"],
  nowhere: [null, null],
} as const;

/** 25 USDC on Base, unless `fields` says otherwise. */
export const transfer = (from: End, to: End, fields?: Partial<AssetTransfer>): AssetTransfer => ({
  id: "transfer-1",
  amount: "25000000",
  fromAddress: from[0],
  fromZorviAddressOwnerType: from[1],
  toAddress: to[0],
  toZorviAddressOwnerType: to[1],
  tokenAddress: "0xusdc",
  transactionHash: "0xhash",
  blockNumber: "1",
  blockTimestamp: "2026-03-01T10:00:00Z",
  assetType: "TOKEN",
  networkId: "base-sepolia",
  logIndex: 0,
  flags: [],
  ...fields,
});

export const drawLookup = (isCreator: boolean): AddressLookupResult => ({
  chain: "BASE_SEPOLIA",
  address: "0xdraw",
  normalizedAddress: "0xdraw",
  type: "LUCKYDRAW_VAULT",
  luckydraw: { groupId: "group-1", shareCode: "CODE", isCreator },
});

export const exchange = (
  [fromToken, fromAmount]: [string, string],
  [toToken, toAmount]: [string, string],
): Exchange => ({
  id: "exchange-1",
  fromToken,
  fromAmount,
  fromOwner: me,
  toToken,
  toAmount,
  toOwner: me,
  swapSource: "Uniswap V3",
  transactionHash: "0xhash",
  networkId: "base-sepolia",
  blockTimestamp: "2026-03-01T10:00:00Z",
});
