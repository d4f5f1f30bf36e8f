export { TopTab as default } from "@/features/debug/testRoutes/TopTab";
