const layouts = {
  expanded: { ratio: 268 / 331, minimum: 286, perFontStep: 48 },
  compact: { ratio: 144 / 343, minimum: 156, perFontStep: 24 },
};

/** A carousel can't take its height from its pages, so larger system fonts must be allowed for. */
export function getCarouselHeight(contentWidth: number, fontScale: number, expanded: boolean) {
  const { ratio, minimum, perFontStep } = layouts[expanded ? "expanded" : "compact"];
  const base = Math.max(Math.round(contentWidth * ratio), minimum);
  return Math.round(base + Math.max(fontScale - 1, 0) * perFontStep);
}
