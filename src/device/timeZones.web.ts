// eslint-disable-next-line no-restricted-properties -- Browsers have it, and phones don't load this file.
export const supportedTimeZones = (): string[] | undefined => Intl.supportedValuesOf("timeZone");
