/** The parameters of the link with which the ramp provider asks for a sale's USDC. */
export const offrampLinkFields = [
  "partnerContext",
  "providerWalletAddress",
  "wallet",
  "transactionId",
  "sourceCurrency",
  "targetCurrency",
  "inAmount",
  "paymentMethod",
  "totalFee",
  "countryCode",
  "exchangeRate",
  "providerWalletAddressTag",
  "offramp",
] as const;

/** Anybody can write such a link, so none of its values is to be trusted. */
export type OfframpLink = Partial<Record<(typeof offrampLinkFields)[number], string>>;
