export { IdentityVerificationPage as default } from "@/features/card-application/steps/identity/IdentityVerificationPage";
