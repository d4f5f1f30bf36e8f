/** Chromium leaves UTC out of its list. */
export const supportedTimeZones = (): string[] | undefined => [
  ...new Set(["UTC", ...Intl.supportedValuesOf("timeZone")]),
];
