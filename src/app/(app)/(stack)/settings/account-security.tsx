export { AccountSecurityScreen as default } from "@/features/settings/account/AccountSecurityScreen";
