export { ReferralCodeScreen as default } from "@/features/earn/invite/ReferralCodeScreen";
