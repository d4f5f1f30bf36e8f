import { cn } from "@/core/classNames";
import { useScreenSize } from "@/device/screenSize";
import { Image } from "@/ui/Image";
import { frameOf, type Subject } from "./frame";

interface PhotoProps {
  uri: string;
  subject: Subject;
  height: number;
  className?: string;
}

/**
 * A picture of the applicant or their ID, as wide as the frame in which it was taken and cropped to fill.
 * No copy of it goes into the image cache.
 */
export function Photo({ uri, subject, height, className }: PhotoProps) {
  const window = useScreenSize();
  const frame = frameOf(subject, window);
  // An iPhone's picture shows what its screen did. There the frame lies above the middle, or on a small phone below
  // it, and the ID would lose an edge. Android's picture is wider but as high, so nearly the same share fits.
  const scale = frame.width / window.width;
  const middle = (frame.top + frame.height / 2) * scale;
  const share = (middle - height / 2) / (window.height * scale - height);
  return (
    <Image
      source={{ uri }}
      cachePolicy="none"
      contentFit="cover"
      contentPosition={{ top: `${100 * Math.min(Math.max(share, 0), 1)}%` }}
      className={cn("w-full", className)}
      style={{ height }}
    />
  );
}
