import { FadingLayout, SlidingLayout } from "@/shell/PlainLayout";

export const OnramperLayout = SlidingLayout;
export const OnramperStatusLayout = FadingLayout;
