export { ExclusiveDrawScreen as default } from "@/features/ambassador/exclusive/detail/DetailPage";
