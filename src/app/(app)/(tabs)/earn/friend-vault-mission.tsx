export { FriendVaultMissionScreen as default } from "@/features/earn/help/FriendVaultMissionScreen";
