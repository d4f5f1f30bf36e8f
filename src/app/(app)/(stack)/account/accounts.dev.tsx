export { AccountsScreen as default } from "@/features/accounts/overview/AccountsScreen";
