import { useMemo, useRef } from "react";
import { View, type GestureResponderEvent, type ViewProps } from "react-native";
import { Circle, Line, Polyline, Rect, Svg, Text as SvgText } from "react-native-svg";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import type { GrowthChartPoint } from "../model";
import {
  computeXAxisLabels,
  nearestIndex,
  PLOT_INSET,
  scalePoints,
  withoutOverlaps,
} from "./chartLayout";

const GREEN = "#22C55E";
const DOT_RADIUS = 5;

export interface ChartProps {
  data: GrowthChartPoint[];
  width?: number;
  height?: number;
  selectedIndex: number | null;
  /** Called with the point under the finger, and with null when the finger lifts. */
  onSelectPoint?: (index: number | null) => void;
}

export function DepositChart(props: ChartProps) {
  const { t } = useTranslation("growth");
  return <LineChart {...props} name={t("assetAnalysis.yourDeposit")} guideDashes="4,3" />;
}

export function ApyHistoryChart(props: ChartProps) {
  const { t } = useTranslation("growth");
  return <LineChart {...props} name={t("assetAnalysis.historicalApy")} guideDashes="3,2" />;
}

/** Takes a chart's place while there is nothing to draw. */
export function ChartPlaceholder({ text, height }: { text: string; height: number }) {
  return (
    <View style={{ height }} className="items-center justify-center">
      <ThemedText type="Body/SM/Regular" className="text-neutral-600">
        {text}
      </ThemedText>
    </View>
  );
}

function LineChart({
  data,
  width = 320,
  height = 160,
  selectedIndex,
  onSelectPoint,
  name,
  guideDashes,
}: ChartProps & { name: string; guideDashes: string }) {
  const { scaled, line, labels } = useMemo(() => {
    const points = scalePoints(data, width, height);
    return {
      scaled: points,
      line: points.map(({ x, y }) => `${x},${y}`).join(" "),
      labels: withoutOverlaps(computeXAxisLabels(data, points, width)),
    };
  }, [data, width, height]);

  // While a finger moves, Android's `locationX` is relative to whatever lies beneath it (react-native issue 27143).
  const left = useRef(0);
  const select = ({ nativeEvent }: GestureResponderEvent) =>
    onSelectPoint?.(nearestIndex(scaled, nativeEvent.pageX - left.current));
  const touchHandlers: ViewProps | undefined = onSelectPoint && {
    onStartShouldSetResponder: () => true,
    onResponderGrant(event) {
      left.current = event.nativeEvent.pageX - event.nativeEvent.locationX;
      select(event);
    },
    onResponderMove: select,
    onResponderRelease: () => onSelectPoint(null),
    onResponderTerminate: () => onSelectPoint(null),
  };

  const selected = selectedIndex === null ? undefined : scaled[selectedIndex];
  const bottom = height - PLOT_INSET.bottom;
  return (
    <View accessible role="img" aria-label={name} className="web:select-none" {...touchHandlers}>
      {/* `locationX` is relative to the touched view, so the drawing must not take touches. */}
      <View pointerEvents="none">
        <Svg width={width} height={height}>
          <Polyline
            points={line}
            fill="none"
            stroke={GREEN}
            strokeWidth={2}
            strokeLinejoin="round"
          />
          {/* A line needs two points, and the first day has one, which lies on the drawing's edge. */}
          {scaled.length === 1 && !selected && (
            <Circle cx={DOT_RADIUS} cy={scaled[0]!.y} r={DOT_RADIUS} fill={GREEN} />
          )}
          {labels.map(({ x, label, anchor }, index) => (
            <SvgText
              key={index}
              x={x}
              y={height - 4}
              textAnchor={anchor}
              fontFamily="Inter_400Regular"
              fontSize={10}
              fill="#9CA3AF"
            >
              {label}
            </SvgText>
          ))}
          {selected && (
            <>
              <Rect
                x={selected.x}
                y={PLOT_INSET.top}
                width={width - selected.x}
                height={bottom - PLOT_INSET.top}
                fill="#fff"
                opacity={0.7}
              />
              <Line
                x1={selected.x}
                x2={selected.x}
                y1={PLOT_INSET.top}
                y2={bottom}
                stroke="#ADB5BD"
                strokeDasharray={guideDashes}
              />
              <Circle
                cx={selected.x}
                cy={selected.y}
                r={DOT_RADIUS}
                fill={GREEN}
                stroke="#fff"
                strokeWidth={1.5}
              />
            </>
          )}
        </Svg>
      </View>
    </View>
  );
}
