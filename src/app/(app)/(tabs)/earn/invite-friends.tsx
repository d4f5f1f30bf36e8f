export { InviteFriendsScreen as default } from "@/features/earn/invite/InviteFriendsScreen";
