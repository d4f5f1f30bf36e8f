import { readdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";

const folder = join(__dirname, "../src/ui/icons");

export const indexFile = join(folder, "index.ts");

/** The module that lists every icon by name. */
export function registry() {
  const names = readdirSync(folder)
    .filter((file) => file.endsWith(".tsx") && file !== "icon.tsx")
    .map((file) => file.replace(".tsx", ""))
    .sort();
  const component = (name: string) => name.charAt(0).toUpperCase() + name.slice(1);
  return [
    "// Written by `npm run icons`.",
    ...names.map((name) => `import { ${component(name)} } from "./${name}";`),
    "",
    "/**",
    " * Every icon, for names that come from data. It loads all drawings: a screen that knows its icons",
    ' * imports them one by one, as in `import { IcClose } from "@/ui/icons/icClose"`.',
    " */",
    "export const Icons = {",
    ...names.map((name) =>
      name === component(name) ? `  ${name},` : `  ${name}: ${component(name)},`,
    ),
    "};",
    "",
    "export type IconName = keyof typeof Icons;",
    "",
  ].join("\n");
}

/** `npm run icons`: needed only after an icon was added, renamed or removed. */
if (require.main === module) writeFileSync(indexFile, registry());
