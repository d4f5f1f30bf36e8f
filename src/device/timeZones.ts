/** Hermes can't list its time zones. */
export const supportedTimeZones = (): string[] | undefined => undefined;
