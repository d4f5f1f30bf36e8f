export { EmailEditScreen as default } from "@/features/settings/email/EmailEditScreen";
