export const supportedTimeZones = (): string[] | undefined => Intl.supportedValuesOf("timeZone");
