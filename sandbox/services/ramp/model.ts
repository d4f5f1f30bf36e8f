import { fromUnits, type ChainName } from "../../chains/networks";
import type { Person } from "../../people";

export const finalStatuses = ["completed", "failed", "canceled", "refunded"] as const;
export type FinalStatus = (typeof finalStatuses)[number];
export type Status = "pending" | "paid" | FinalStatus;

/** One opening of the widget. It becomes a trade when the person has chosen an amount. */
export interface Order {
  /** The partner context. */
  id: string;
  person: Person;
  type: "BUY" | "SELL";
  chain: ChainName;
  wallet: string;
  createdAt: number;
  updatedAt: number;
  /** The provider's reports, newest first. */
  webhooks: { status: Status; time: number }[];
  trade?: Trade;
  offrampDetails?: Record<string, unknown>;
  /** Where the app runs, if it is a browser that opened the widget. */
  appOrigin?: string | undefined;
}

export interface Trade {
  transactionId: string;
  paymentMethod: string;
  /** Dollars for a purchase and USDC for a sale, both with six decimals. */
  paid: bigint;
  /** A sale's own address at the provider. */
  depositAddress?: string;
  transactionHash?: string;
}

export const PROVIDER = "sandpay";

/** The provider keeps one percent and pays out whole cents. */
export const EXCHANGE_RATE = "0.99";
export const proceedsOf = ({ paid }: Trade) => ((paid * 99n) / 1_000_000n) * 10_000n;

export const amountOf = (units: bigint) => fromUnits(units, 6);
export const cryptoIdOf = ({ chain }: Order) => `usdc_${chain}`;
export const walletsOf = (order: Order) => `${cryptoIdOf(order)}:${order.wallet}`;
export const statusOf = ({ webhooks }: Order) => webhooks[0]?.status ?? "new";
export const isFinished = (order: Order) => finalStatuses.some((one) => one === statusOf(order));

const iso = (time: number) => new Date(time).toISOString();

function termsOf(order: Order, trade: Trade) {
  const isSale = order.type === "SELL";
  return {
    sourceCurrency: isSale ? cryptoIdOf(order) : "usd",
    targetCurrency: isSale ? "usd" : cryptoIdOf(order),
    inAmount: Number(amountOf(trade.paid)),
    outAmount: Number(amountOf(proceedsOf(trade))),
  };
}

export const intentOf = (order: Order) => ({
  id: order.id,
  type: order.type,
  createdAt: iso(order.createdAt),
  updatedAt: iso(order.updatedAt),
  webhooks: order.webhooks.map(({ status, time }) => ({
    status,
    statusDate: iso(time),
    updatedAt: iso(time),
    ...(order.trade && termsOf(order, order.trade)),
  })),
  offrampDetails: order.offrampDetails,
});

export const transactionStatusOf = (order: Order, trade: Trade) => ({
  transactionId: trade.transactionId,
  onramperResponse: {
    status: statusOf(order),
    transactionType: order.type.toLowerCase(),
    ...termsOf(order, trade),
    onramp: PROVIDER,
    walletAddress: order.wallet,
    transactionHash: trade.transactionHash,
    paymentMethod: trade.paymentMethod,
  },
});

/** The query of the link with which the provider asks for a sale's USDC. */
export const saleQueryOf = (order: Order, trade = order.trade!) => ({
  partnerContext: order.id,
  providerWalletAddress: trade.depositAddress ?? "",
  wallet: order.wallet,
  transactionId: trade.transactionId,
  sourceCurrency: cryptoIdOf(order),
  targetCurrency: "usd",
  inAmount: amountOf(trade.paid),
  paymentMethod: trade.paymentMethod,
  totalFee: amountOf(trade.paid - proceedsOf(trade)),
  countryCode: "us",
  exchangeRate: EXCHANGE_RATE,
  providerWalletAddressTag: "",
  offramp: PROVIDER,
});
