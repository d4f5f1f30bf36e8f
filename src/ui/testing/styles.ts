import { readFileSync } from "node:fs";
import postcss from "postcss";
import { registerCSS, setupAllComponents } from "react-native-css-interop/test";
import tailwindcss, { type Config } from "tailwindcss";

/** Class names do nothing in a test, unless it asks for the styles that a phone would give them. */
export async function compileStyles(...files: string[]) {
  process.env["NATIVEWIND_OS"] = "ios";
  const config = jest.requireActual<Config>("../../../tailwind.config.js");
  const css = readFileSync("src/ui/global.css", "utf8");
  const compiled = await postcss([tailwindcss({ ...config, content: files })]).process(css, {
    from: undefined,
  });
  setupAllComponents();
  // As nativewind's build does it.
  registerCSS(compiled.css, { inlineRem: 16, grouping: ["^group(/.*)?"] });
}
