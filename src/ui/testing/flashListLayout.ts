/**
 * Replaces FlashList's `measureLayout` module in Jest, which has no layout. Without fixed sizes
 * every row measures zero, so FlashList would draw all of them and always be at its end.
 */
const size = (height: number) => () => ({ x: 0, y: 0, width: 390, height });

export const measureParentSize = size(800);
export const measureFirstChildLayout = size(800);
export const measureItemLayout = size(50);
export const areDimensionsEqual = (a: number, b: number) => Math.abs(a - b) <= 1;
export const areDimensionsNotEqual = (a: number, b: number) => !areDimensionsEqual(a, b);
export const roundOffPixel = Math.round;
