export { PersonalDetailsScreen as default } from "@/features/settings/account/PersonalDetailsScreen";
