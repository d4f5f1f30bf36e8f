export { AuthSuccess as default } from "@/shell/signIn/AuthSuccess";
