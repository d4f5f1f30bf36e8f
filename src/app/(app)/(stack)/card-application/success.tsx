export { SuccessPage as default } from "@/features/card-application/review/SuccessPage";
