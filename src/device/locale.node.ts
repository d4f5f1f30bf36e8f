export const preferredLocales = (): string[] => ["en-US"];
export const decimalSign = (): string => ".";
