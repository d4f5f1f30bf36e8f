export { FriendsLayout as default } from "@/features/earn/layouts";
