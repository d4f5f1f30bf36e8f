export { ExclusiveDaverizuzDetailPage as default } from "@/features/ambassador/exclusive/detail/DetailPage";
