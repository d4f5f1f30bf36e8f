import encodeQR from "qr";
import { useImperativeHandle, useMemo, useRef, type Ref } from "react";
import { PixelRatio, View } from "react-native";
import { Path, Rect, Svg } from "react-native-svg";

export interface QrCodeHandle {
  /** Returns the code as a base64 PNG. */
  toPng: () => Promise<string>;
}

interface QrCodeProps {
  text: string;
  /** The side length in points, including the white margin. */
  size: number;
  /** The minimum white margin, in points. */
  margin: number;
  /** The label for screen readers. */
  label: string;
  ref?: Ref<QrCodeHandle> | undefined;
}

/** A black-on-white QR code with the highest level of error correction. */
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

/**
 * Aligns every module to whole pixels, because anti-aliased edges would show as lines between them.
 */
function squaresOf(text: string, size: number, margin: number): string {
  // `encodeQR` always adds a border, which is cut off here.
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
