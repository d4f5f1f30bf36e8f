export { CardLayout as default } from "@/features/card/layouts";
