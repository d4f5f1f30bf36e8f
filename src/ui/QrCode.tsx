import encodeQR from "qr";
import { useImperativeHandle, useMemo, useRef, type Ref } from "react";
import { PixelRatio, View } from "react-native";
import { Path, Rect, Svg } from "react-native-svg";

export interface QrCodeHandle {
  /** The drawing as a PNG picture in Base64. */
  toPng: () => Promise<string>;
}

interface QrCodeProps {
  text: string;
  /** Points of each side, the white margin included. */
  size: number;
  /** Points that stay white on every side, at least. */
  margin: number;
  /** What a screen reader says in the code's place. */
  label: string;
  ref?: Ref<QrCodeHandle> | undefined;
}

/** Black squares on white, readable also when a third of them is damaged. */
export function QrCode({ text, size, margin, label, ref }: QrCodeProps) {
  const drawing = useRef<Svg>(null);
  useImperativeHandle(
    ref,
    () => ({
      toPng: () => new Promise((resolve) => drawing.current!.toDataURL(resolve)),
    }),
    [],
  );
  const path = useMemo(() => squaresOf(text, size, margin), [text, size, margin]);
  return (
    <View accessible role="img" aria-label={label}>
      <Svg ref={drawing} width={size} height={size}>
        <Rect width={size} height={size} fill="#fff" />
        <Path d={path} fill="#000" />
      </Svg>
    </View>
  );
}

/** Every square covers whole pixels: blurred edges would show as lines between them. */
function squaresOf(text: string, size: number, margin: number): string {
  // The library wants to draw a margin of its own.
  const rows = encodeQR(text, "raw", { ecc: "high", border: 1 });
  const count = rows.length - 2;
  const pixel = 1 / PixelRatio.get();
  const whole = (points: number) => Math.floor(points / pixel) * pixel;
  const side = whole((size - 2 * margin) / count);
  const start = whole((size - count * side) / 2) - side;
  return rows
    .flatMap((row, y) =>
      row.map((isBlack, x) =>
        isBlack ? `M${start + x * side} ${start + y * side}h${side}v${side}h${-side}z` : "",
      ),
    )
    .join("");
}
