import { type Locale } from "date-fns";
import { zhCN } from "date-fns/locale/zh-CN";
import { zhTW } from "date-fns/locale/zh-TW";
import en from "./texts/index/en";
import zhHans from "./texts/index/zh-Hans";
import zhHant from "./texts/index/zh-Hant";

const simplified = { translation: zhHans };

export const resources = {
  en: { translation: en },
  zh: simplified,
  "zh-Hans": simplified,
  "zh-Hant": { translation: zhHant },
};

/** The date-fns locales. English is its default and needs no entry. */
export const dateLocales: Record<string, Locale> = { zh: zhCN, "zh-Hans": zhCN, "zh-Hant": zhTW };
