/** "new" means that the provider has reported no status yet. */
export type OnramperIntentStatus = "new" | "pending" | "paid" | "completed" | "failed" | "canceled";

/** A purchase turns fiat into crypto and a sale the reverse; `inAmount` is in the source currency. */
export interface Trade {
  sourceCurrency?: string | null | undefined;
  targetCurrency?: string | null | undefined;
  inAmount?: number | string | null | undefined;
  outAmount?: number | string | null | undefined;
}

/** One status report of the provider. */
export interface OnramperWebhook extends Trade {
  status?: OnramperIntentStatus | null | undefined;
  statusDate: string;
  updatedAt: string;
}

/** The order of a sale as the provider's return link gave it, and how far its payment has come. */
export interface OfframpDetails {
  offramp: string;
  partnerContext: string;
  providerWalletAddress: string;
  wallet?: string | undefined;
  transactionId: string;
  sourceCurrency: string;
  targetCurrency: string;
  inAmount: string;
  paymentMethod: string;
  totalFee?: string | undefined;
  countryCode?: string | undefined;
  exchangeRate?: string | undefined;
  providerWalletAddressTag?: string | undefined;
  paramsChecked: boolean;
  transactionSent: boolean;
  transactionHash: string;
  paymentCheck: boolean;
}

/** One purchase or sale. */
export interface OnramperIntent {
  /** The partner context of the widget opening that created it. */
  id: string;
  type: "BUY" | "SELL";
  createdAt: string;
  updatedAt: string;
  /** Newest first in lists. A single intent keeps the backend's order. */
  webhooks: OnramperWebhook[];
  offrampDetails?: Partial<OfframpDetails> | null | undefined;
}

export interface OnramperTransactionStatus {
  transactionId?: string | number | null | undefined;
  onramperResponse: Trade & {
    status?: OnramperIntentStatus | null | undefined;
    /** Anything but "sell" is a purchase. */
    transactionType?: string | null | undefined;
    /** The provider that served the trade. */
    onramp?: string | null | undefined;
    walletAddress?: string | null | undefined;
    transactionHash?: string | null | undefined;
    paymentMethod?: string | null | undefined;
  };
}

/** What the backend issues for one opening of the widget. */
export interface OnramperPartnerContext {
  partnerContext: string;
  apiKey: string;
  signature?: string | null | undefined;
}

export const TERMINAL_STATUSES: OnramperIntentStatus[] = ["completed", "failed", "canceled"];

export const isTerminalStatus = (status: OnramperIntentStatus | null | undefined) =>
  !!status && TERMINAL_STATUSES.includes(status);

/** A status that the provider adds later, such as "refunded", is neither terminal nor in progress. */
export const isInProgress = (status: OnramperIntentStatus) =>
  ["new", "pending", "paid"].includes(status);

export const isUnsuccessful = (status: string | undefined) =>
  status === "failed" || status === "canceled" || status === "refunded";

/** A sorted copy. Equal dates keep their order. */
export const newestFirst = <Item>(items: Item[], dateOf: (item: Item) => string) =>
  [...items].sort((a, b) => Date.parse(dateOf(b)) - Date.parse(dateOf(a)));

export const normalizeIntentWebhooks = (intent: OnramperIntent): OnramperIntent =>
  intent.webhooks.length <= 1
    ? intent
    : { ...intent, webhooks: newestFirst(intent.webhooks, ({ statusDate }) => statusDate) };

export const getIntentLatestStatus = ({ webhooks }: OnramperIntent): OnramperIntentStatus =>
  webhooks[0]?.status || "new";

/** An amount that isn't known yet may come as null or as an empty text. */
export const knownAmount = (amount: Trade["inAmount"]) =>
  amount === "" || amount === null ? undefined : amount;

/** The crypto side of a trade: what a sale gives, or what a purchase gets. */
export const cryptoSideOf = (trade: Trade | undefined, isSale: boolean) => ({
  cryptoId: (isSale ? trade?.sourceCurrency : trade?.targetCurrency) ?? "",
  amount: knownAmount(isSale ? trade?.inAmount : trade?.outAmount),
});

export interface ActiveIntent {
  intent: OnramperIntent;
  status: OnramperIntentStatus;
}

const FINISHED_SHOWN_FOR_MS = 86_400_000;

/** The intents worth a banner, newest first: those in progress, and others that changed within a day. */
export const selectActiveIntents = (
  intents: OnramperIntent[] | undefined,
  isDismissed: (id: string) => boolean,
  now = Date.now(),
): ActiveIntent[] =>
  newestFirst(intents ?? [], ({ createdAt }) => createdAt)
    .filter(({ id }) => !isDismissed(id))
    .map((intent) => ({ intent, status: getIntentLatestStatus(intent) }))
    .filter(
      ({ intent, status }) =>
        isInProgress(status) || now - Date.parse(intent.updatedAt) < FINISHED_SHOWN_FOR_MS,
    );
