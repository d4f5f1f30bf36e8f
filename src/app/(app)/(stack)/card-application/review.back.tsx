export { SummaryReviewPage as default } from "@/features/card-application/review/SummaryReviewPage";
