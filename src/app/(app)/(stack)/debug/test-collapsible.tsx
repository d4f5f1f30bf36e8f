export { TestCollapsiblePage as default } from "@/features/debug/testRoutes/TestCollapsiblePage";
