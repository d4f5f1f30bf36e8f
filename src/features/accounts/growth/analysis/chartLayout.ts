import { formatChartDateLabel } from "@/i18n/dates";
import type { GrowthChartPoint } from "../model";
import { dateOf } from "./series";

/** A position in the chart, in points from its top left corner. */
export interface ScaledPoint {
  x: number;
  y: number;
}

export interface ChartAxisLabel {
  x: number;
  label: string;
  anchor: "start" | "middle" | "end";
}

/** The room above the plot, and below it for the axis labels. */
export const PLOT_INSET = { top: 8, bottom: 24 };

const LABEL_WIDTH = 45;
const LABEL_GAP = 8;

/** Maps values onto 0 to 1. Equal values all map to 0. */
function normaliser(values: number[]) {
  const lowest = Math.min(...values);
  const span = Math.max(...values) - lowest || 1;
  return (value: number) => (value - lowest) / span;
}

export function scalePoints(points: GrowthChartPoint[], width: number, height: number) {
  const bottom = height - PLOT_INSET.bottom;
  const across = normaliser(points.map(({ x }) => x));
  const up = normaliser(points.map(({ y }) => y));
  return points.map(({ x, y }): ScaledPoint => ({
    x: across(x) * width,
    y: bottom - up(y) * (bottom - PLOT_INSET.top),
  }));
}

/** Among equally near points the first wins. */
export function nearestIndex(scaled: ScaledPoint[], x: number) {
  const distances = scaled.map((point) => Math.abs(point.x - x));
  return distances.indexOf(Math.min(...distances));
}

/** Evenly spaced indices that include the first and the last point. */
function labelledIndices(count: number, most: number) {
  const last = count - 1;
  const step = Math.max(1, Math.ceil(last / (most - 1)));
  const indices = Array.from({ length: Math.ceil(last / step) }, (_, n) => n * step);
  const crowdsLast = indices.length > 0 && last - indices.at(-1)! <= step / 2;
  return [...(crowdsLast ? indices.slice(0, -1) : indices), last];
}

export function computeXAxisLabels(
  points: GrowthChartPoint[],
  scaled: ScaledPoint[],
  width: number,
): ChartAxisLabel[] {
  if (points.length === 0) return [];
  const most = Math.max(2, Math.floor(width / LABEL_WIDTH));
  return labelledIndices(points.length, most).map((index) => {
    const label = formatChartDateLabel(dateOf(points[index]!.x));
    if (index === 0) return { x: 0, label, anchor: "start" };
    if (index === points.length - 1) return { x: width, label, anchor: "end" };
    return { x: scaled[index]!.x, label, anchor: "middle" };
  });
}

/** A label's approximate width at font size 10. Chinese characters are square. */
const widthOf = ({ label }: ChartAxisLabel) =>
  [...label].reduce((width, character) => width + (character > "\u2e80" ? 10 : 5.5), 0);

/** The first and last label extend inwards, where a Chinese date would run into its neighbour. */
export function withoutOverlaps(labels: ChartAxisLabel[]) {
  const [first, last] = [labels[0], labels.at(-1)];
  if (!first || !last) return labels;
  return labels.filter(
    (label) =>
      label.anchor !== "middle" ||
      (label.x - widthOf(label) / 2 > widthOf(first) + LABEL_GAP &&
        label.x + widthOf(label) / 2 < last.x - widthOf(last) - LABEL_GAP),
  );
}
