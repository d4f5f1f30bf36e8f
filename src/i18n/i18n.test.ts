import { preferredLocales } from "@/device/locale";
import { getLanguageName, i18n, initLanguage, languages } from "./i18n";

jest.mock("@/device/locale", () => ({ preferredLocales: jest.fn(() => ["en-US"]) }));

afterEach(() => i18n.changeLanguage("en"));

test.each([
  ["zh-Hans-CN", "zh-Hans"],
  ["zh-Hant-HK", "zh-Hant"],
  ["en-GB", "en"],
  ["zh-TW", "en"],
  [undefined, "en"],
])("a device that asks for %s starts in %s", (tag, language) => {
  jest.mocked(preferredLocales).mockReturnValueOnce(tag === undefined ? [] : [tag]);
  expect(initLanguage()).toBe(language);
});

test("every language has its native name", () => {
  expect(languages.map(getLanguageName)).toEqual(["English", "简体中文", "繁體中文"]);
  expect(getLanguageName("zh")).toBe("");
});

test.each([
  ["en", "Cancel", "Error"],
  ["zh", "取消", "Error"],
  ["zh-Hans", "取消", "Error"],
  ["zh-Hant", "取消", "Error"],
  ["fr", "Cancel", "Error"],
])("in %s, a missing text shows in English", async (language, cancel, error) => {
  const notified: string[] = [];
  const listener = (code: string) => notified.push(code);
  i18n.on("languageChanged", listener);
  await i18n.setLanguage(language);
  i18n.off("languageChanged", listener);

  expect(notified).toEqual([language]);
  expect([i18n.language, i18n.currentLanguage]).toEqual([language, language]);
  expect([i18n.t("common.cancel"), i18n.translate("common.error")]).toEqual([cancel, error]);
});

test("a language applies as soon as it is chosen", () => {
  void i18n.setLanguage("zh-Hant");
  expect(i18n.t("tokens.gold")).toBe("黃金");
});

describe("interpolated values", () => {
  test("are inserted unescaped", () => {
    expect(i18n.t("transferPlan.info.moveFee", { fee: 0.01 })).toBe("Move Fee: 0.01 USDC");
    const hostile = "{{count}} $t(common.cancel) $& <b>S&P</b>";
    expect(i18n.t("common.daysLeft", { count: hostile })).toBe(`${hostile} days left`);
  });

  test("do not select a plural form when named count", () => {
    expect(i18n.t("common.daysLeft", { count: 1 })).toBe("1 days left");
  });
});

test("a key built at runtime falls back to its default", () => {
  const key: string = "S&P 500: the index. All of it";
  expect(i18n.t(key, key)).toBe(key);
  expect(i18n.t(key, "Fee ({{percent}})", { percent: "0.5%" })).toBe("Fee (0.5%)");
  expect(i18n.t(key, { defaultValue: "Fee ({{percent}})", percent: "0.5%" })).toBe("Fee (0.5%)");
  // @ts-expect-error A misspelt key must not compile, with a default or without.
  expect(i18n.t("common.cancle", "Cancel")).toBe("Cancel");
  // @ts-expect-error The same without a default.
  expect(i18n.t("common.cancle")).toBe("common.cancle");
});
