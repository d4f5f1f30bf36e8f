export { GrowthLayout as default } from "@/features/accounts/growth/GrowthLayout";
