import { type Locale } from "date-fns";
import { zhCN } from "date-fns/locale/zh-CN";
import { zhTW } from "date-fns/locale/zh-TW";
import en from "./texts/index/en";
import zhHans from "./texts/index/zh-Hans";
import zhHant from "./texts/index/zh-Hant";

const simplified = { translation: zhHans };

/** On a phone everything is in the app already, so a language is ready the moment it is chosen. */
export const resources = {
  en: { translation: en },
  zh: simplified,
  "zh-Hans": simplified,
  "zh-Hant": { translation: zhHant },
};

/** How a language writes dates; English needs no entry. */
export const dateLocales: Record<string, Locale> = { zh: zhCN, "zh-Hans": zhCN, "zh-Hant": zhTW };

/** The tree of a language that `resources` lacks. */
export const loadTexts = async (_language: string): Promise<object> => ({});
