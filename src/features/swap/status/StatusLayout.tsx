import { FadingLayout } from "@/shell/PlainLayout";

export const StatusLayout = FadingLayout;
