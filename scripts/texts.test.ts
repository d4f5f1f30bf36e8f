import { readFileSync } from "node:fs";
import { languages } from "../src/i18n/supportedLanguages";
import { indexFile, joined, texts } from "./texts";

/** These show their English text in every language. */
const onlyEnglish = [
  "common.shareLinkTitle",
  "common.processing",
  "common.error",
  "common.enterNumber",
  "common.custom",
  "settings.faq",
];

const placeholders = (text = "") => [...new Set(text.match(/\{\{\w+\}\}/g))].sort();

test.each(languages)("the index of %s holds every group: run `npm run texts`", (language) => {
  expect(readFileSync(indexFile(language), "utf8")).toBe(joined(language));
});

test.each(languages.filter((language) => language !== "en"))(
  "%s has the texts of English",
  (language) => {
    const english = texts("en");
    const own = texts(language);
    const expected = [...english.keys()].filter((key) => !onlyEnglish.includes(key));
    expect([...own.keys()].sort()).toEqual(expected.sort());

    const differing = expected.filter(
      (key) => String(placeholders(own.get(key))) !== String(placeholders(english.get(key))),
    );
    expect(differing).toEqual([]);
  },
);

test.each(languages)("no text of %s is empty", (language) => {
  const empty = [...texts(language)].filter(([, text]) => !text.trim()).map(([key]) => key);
  expect(empty).toEqual([]);
});
