const fullWidthSign = /[\u3000-\u303f\uff00-\uff65]/;
const chineseCharacter = /[\u4e00-\u9fff]/;

/** What separates two texts of one line. Chinese has blanks only beside Latin letters and figures. */
export function gapBetween(left: string, right: string) {
  const sides = [left.slice(-1), right.slice(0, 1)];
  const needsNone =
    sides.some((side) => fullWidthSign.test(side)) ||
    sides.every((side) => chineseCharacter.test(side));
  return needsNone ? "" : " ";
}

export const joinTexts = (texts: string[]) =>
  texts.reduce((line, text) => line + gapBetween(line, text) + text);
