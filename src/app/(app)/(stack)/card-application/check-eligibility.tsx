export { CardApplicationCheckEligibilityScreen as default } from "@/features/card-application/eligibility/CheckEligibilityScreen";
