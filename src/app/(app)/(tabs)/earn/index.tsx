export { EarnScreen as default } from "@/features/earn/tab/EarnScreen";
