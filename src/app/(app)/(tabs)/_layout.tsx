export { TabLayout as default } from "@/features/home/tabs/TabLayout";
