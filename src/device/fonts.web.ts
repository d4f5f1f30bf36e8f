import { Asset } from "expo-asset";

/** The weight is parsed from names like "Inter_600SemiBold". Without it, browsers add fake bold. */
export async function loadFonts(fonts: Record<string, number>): Promise<void> {
  // TypeScript's DOM types don't declare that FontFaceSet is a Set.
  const fontFaces = document.fonts as unknown as Set<FontFace>;
  const loading = Object.entries(fonts).map(async ([name, file]) => {
    const weight = /_(\d+)/.exec(name)?.[1] ?? "400";
    const face = new FontFace(name, `url(${Asset.fromModule(file).uri})`, { weight });
    fontFaces.add(face);
    await face.load();
  });
  await Promise.all(loading);
}
