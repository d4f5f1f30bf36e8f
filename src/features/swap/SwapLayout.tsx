import { SlidingLayout } from "@/shell/PlainLayout";

export const SwapLayout = SlidingLayout;
