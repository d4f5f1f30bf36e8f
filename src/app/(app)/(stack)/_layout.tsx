export { StackLayout as default } from "@/shell/StackLayout";
