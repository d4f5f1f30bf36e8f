export { TestErrorScreen as default } from "@/features/debug/testRoutes/TestErrorScreen";
