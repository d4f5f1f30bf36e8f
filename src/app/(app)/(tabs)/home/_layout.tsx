export { HomeLayout as default, unstable_settings } from "@/features/home/HomeLayout";
