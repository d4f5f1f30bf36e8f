export { StackLayout as default } from "@/features/debug/StackLayout";
