import { SlidingLayout } from "@/shell/PlainLayout";

export const GrowthLayout = SlidingLayout;
