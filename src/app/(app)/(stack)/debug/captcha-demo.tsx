export { CaptchaDemo as default } from "@/features/debug/testRoutes/CaptchaDemo";
