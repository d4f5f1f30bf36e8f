import {
  ImageBackground as PictureBackground,
  type ImageProps as PictureProps,
  type ImageSource,
} from "expo-image";
import { cssInterop } from "nativewind";
import { type ComponentProps } from "react";
import { Picture } from "@/device/picture";
import { type IconComponent } from "./icons/icon";

cssInterop(Picture, { className: "style" });
cssInterop(PictureBackground, { className: "style" });

export interface ImageProps extends Omit<PictureProps, "source" | "className"> {
  source?: PictureProps["source"] | IconComponent | undefined;
  className?: string | undefined;
}

/** Draws an SVG component or a bitmap, and nothing for any other source. */
export function Image({ source, style, className, ...props }: ImageProps) {
  if (!source) return null;
  if (isSvgComponent(source)) {
    const Drawing = source;
    return <Drawing style={style} className={className} />;
  }
  if (isImageSource(source))
    return <Picture source={source} style={style} className={className ?? ""} {...props} />;
  return null;
}

/** The picture is decoration unless it is given a label. */
export const ImageBackground = (props: ComponentProps<typeof PictureBackground>) => (
  <PictureBackground accessibilityLabel="" {...props} />
);

/** `forwardRef`, `memo` and `lazy` components are objects with a `$$typeof` property. */
const isSvgComponent = (source: unknown): source is IconComponent =>
  typeof source === "function" ||
  (typeof source === "object" && source !== null && "$$typeof" in source);

const isImageSource = (source: unknown): source is ImageSource | string | number =>
  typeof source === "number" ||
  typeof source === "string" ||
  (typeof source === "object" && source !== null && "uri" in source);
