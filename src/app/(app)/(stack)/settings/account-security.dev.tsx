export { AccountSecurityScreen as default } from "@/features/settings/passkeys/DevAccountSecurityScreen";
