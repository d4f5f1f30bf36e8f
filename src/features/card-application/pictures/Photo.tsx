import { Image } from "@/ui/Image";

/** A picture of the applicant or their ID, cropped to fill. No copy of it goes into the image cache. */
export const Photo = ({ uri, className }: { uri: string; className: string }) => (
  <Image source={{ uri }} cachePolicy="none" contentFit="cover" className={className} />
);
