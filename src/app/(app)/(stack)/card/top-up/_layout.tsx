export { FundingLayout as default } from "@/features/card/layouts";
