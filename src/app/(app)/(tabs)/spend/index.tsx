export { SpendScreen as default } from "@/features/card/spend/SpendScreen";
