import { type Locale } from "date-fns";
import en from "./texts/index/en";

/** The web build loads the Chinese texts on demand, to keep the first download small. */
export const resources = { en: { translation: en } };

export const dateLocales: Record<string, Locale> = {};

async function simplified(language: string) {
  const [texts, { zhCN }] = await Promise.all([
    import("./texts/index/zh-Hans"),
    import("date-fns/locale/zh-CN"),
  ]);
  dateLocales[language] = zhCN;
  return texts.default;
}

async function traditional(language: string) {
  const [texts, { zhTW }] = await Promise.all([
    import("./texts/index/zh-Hant"),
    import("date-fns/locale/zh-TW"),
  ]);
  dateLocales[language] = zhTW;
  return texts.default;
}

const chunks = new Map([
  ["zh", simplified],
  ["zh-Hans", simplified],
  ["zh-Hant", traditional],
]);

export const loadTexts = async (language: string): Promise<object> =>
  (await chunks.get(language)?.(language)) ?? {};
