export { JoinWaitlistScreen as default } from "@/features/card-application/eligibility/JoinWaitlistScreen";
