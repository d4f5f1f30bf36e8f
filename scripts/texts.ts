import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { languages } from "../src/i18n/supportedLanguages";

const folder = join(__dirname, "../src/i18n/texts");

export const groups = () =>
  readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && entry.name !== "index")
    .map(({ name }) => name)
    .sort();

/** The module that joins one language's groups into its tree. */
export function joined(language: string) {
  const names = groups();
  return [
    "// Written by `npm run texts`.",
    ...names.map((name) => `import ${name} from "../${name}/${language}.json";`),
    "",
    "export default {",
    ...names.map((name) => `  ${name},`),
    "};",
    "",
  ].join("\n");
}

export const indexFile = (language: string) => join(folder, "index", `${language}.ts`);

/** Every text of a language under its dotted key. */
export function texts(language: string) {
  const found = new Map<string, string>();
  const walk = (key: string, node: unknown) => {
    if (typeof node === "string") found.set(key, node);
    else for (const [name, child] of Object.entries(node as object)) walk(`${key}.${name}`, child);
  };
  for (const group of groups()) {
    walk(group, JSON.parse(readFileSync(join(folder, group, `${language}.json`), "utf8")));
  }
  return found;
}

/** `npm run texts`: needed only after a group was added, renamed or removed. */
if (require.main === module) {
  for (const language of languages) writeFileSync(indexFile(language), joined(language));
}
