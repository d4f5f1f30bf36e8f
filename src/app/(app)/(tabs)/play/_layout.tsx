export { PlayLayout as default, unstable_settings } from "@/features/home/play/PlayLayout";
