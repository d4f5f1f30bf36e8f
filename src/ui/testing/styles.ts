import { readFileSync } from "node:fs";
import postcss from "postcss";
import { registerCSS, setupAllComponents } from "react-native-css-interop/test";
import tailwindcss, { type Config } from "tailwindcss";

/** Compiles the files' class names as for a phone. Without this, classes have no effect in Jest. */
export async function compileStyles(...files: string[]) {
  process.env["NATIVEWIND_OS"] = "ios";
  const config = jest.requireActual<Config>("../../../tailwind.config.js");
  const css = readFileSync("src/ui/global.css", "utf8");
  const compiled = await postcss([tailwindcss({ ...config, content: files })]).process(css, {
    from: undefined,
  });
  setupAllComponents();
  // These options match NativeWind's own build.
  registerCSS(compiled.css, { inlineRem: 16, grouping: ["^group(/.*)?"] });
}
