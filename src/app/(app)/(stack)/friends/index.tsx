export { FriendsScreen as default } from "@/features/earn/friends/FriendsScreen";
