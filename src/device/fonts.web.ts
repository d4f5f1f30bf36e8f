import { Asset } from "expo-asset";

/** The names end as in "Inter_600SemiBold". Told its weight, a browser doesn't embolden a font once more. */
export async function loadFonts(fonts: Record<string, number>): Promise<void> {
  // TypeScript's browser types leave out that it is a set.
  const known = document.fonts as unknown as Set<FontFace>;
  const loading = Object.entries(fonts).map(async ([name, file]) => {
    const weight = /_(\d+)/.exec(name)?.[1] ?? "400";
    const face = new FontFace(name, `url(${Asset.fromModule(file).uri})`, { weight });
    known.add(face);
    await face.load();
  });
  await Promise.all(loading);
}
