export { UnifiedAuthScreen as default } from "@/shell/signIn/UnifiedAuthScreen";
