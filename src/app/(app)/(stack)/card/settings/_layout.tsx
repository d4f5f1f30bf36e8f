export { CardSettingsLayout as default } from "@/features/card/layouts";
