export { ProofOfIdentityPage as default } from "@/features/card-application/pictures/ProofOfIdentityPage";
