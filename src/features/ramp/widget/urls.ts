import { ONRAMPER_BASE_URL, UNIVERSAL_LINK } from "@/core/constants";

export const ONRAMPER_DEFAULT_FIAT = "USD";
/** A value for `excludePaymentMethods`. */
export const ONRAMPER_ANDROID_EXCLUDED_PAYMENT_METHODS = "googlepay,applepay";
/** Where the sell widget sends the user when the sale is ready to be paid. */
export const OFFRAMP_REDIRECT_URL = `${UNIVERSAL_LINK}/offramp/payment`;

export interface WidgetParams {
  apiKey: string;
  partnerContext: string;
  /** The provider's crypto id, a colon and the user's address. */
  wallets: string;
  /** The backend's signature over `wallets`. */
  signature: string;
  redirectAtCheckout?: boolean | undefined;
}

interface BuyParams extends WidgetParams {
  mode: string;
  onlyCryptos: string;
  excludePaymentMethods?: string | undefined;
  defaultFiat?: string | undefined;
  defaultAmount?: number | string | null | undefined;
  hideTopBar?: boolean | undefined;
  uuid?: string | undefined;
}

interface SellParams extends WidgetParams {
  sell_onlyCryptos: string;
  offrampCashoutRedirectUrl: string;
  sell_maxAvailableCrypto?: string | undefined;
}

function widgetUrl(query: Record<string, string | number | boolean | undefined>) {
  const url = new URL(ONRAMPER_BASE_URL);
  for (const [name, value] of Object.entries(query)) {
    if (value !== undefined) url.searchParams.set(name, String(value));
  }
  return url.toString();
}

export const buildOnramperUrl = (params: BuyParams) =>
  widgetUrl({
    mode: params.mode,
    apiKey: params.apiKey,
    partnerContext: params.partnerContext,
    onlyCryptos: params.onlyCryptos,
    wallets: params.wallets,
    signature: params.signature,
    redirectAtCheckout: params.redirectAtCheckout ?? true,
    excludePaymentMethods: params.excludePaymentMethods || undefined,
    defaultFiat: params.defaultFiat || undefined,
    defaultAmount: params.defaultAmount ?? undefined,
    hideTopBar: params.hideTopBar,
    uuid: params.uuid || undefined,
  });

export const buildOfframpUrl = (params: SellParams) =>
  widgetUrl({
    mode: "sell",
    apiKey: params.apiKey,
    partnerContext: params.partnerContext,
    wallets: params.wallets,
    signature: params.signature,
    redirectAtCheckout: params.redirectAtCheckout ?? true,
    sell_onlyCryptos: params.sell_onlyCryptos,
    offrampCashoutRedirectUrl: params.offrampCashoutRedirectUrl,
    sell_maxAvailableCrypto: params.sell_maxAvailableCrypto || undefined,
  });
