import { SlidingLayout } from "@/shell/PlainLayout";

export const StackLayout = SlidingLayout;
