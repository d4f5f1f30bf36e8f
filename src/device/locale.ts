import { getLocales } from "expo-localization";

/** Language tags such as "zh-Hans-CN", in the order in which the person wants them. */
export const preferredLocales = (): string[] => getLocales().map(({ languageTag }) => languageTag);

/** The sign that the keypad of this region offers between dollars and cents: "." or ",". */
export const decimalSign = (): string => getLocales()[0].decimalSeparator ?? ".";
