export { DiscoverableScreen as default } from "@/features/settings/account/DiscoverableScreen";
