import { getLocales } from "expo-localization";

/** Language tags such as "zh-Hans-CN", in the user's order of preference. */
export const preferredLocales = (): string[] => getLocales().map(({ languageTag }) => languageTag);

/** The decimal separator on this region's keypad: "." or ",". */
export const decimalSign = (): string => getLocales()[0].decimalSeparator ?? ".";
