export { ReviewPage as default } from "@/features/card-application/review/ReviewPage";
