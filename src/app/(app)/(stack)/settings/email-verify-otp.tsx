export { EmailVerifyOTPScreen as default } from "@/features/settings/email/EmailVerifyOTPScreen";
