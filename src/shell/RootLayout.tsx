import "@/ui/global.css";
import { PlainLayout } from "./PlainLayout";

export const RootLayout = PlainLayout;
