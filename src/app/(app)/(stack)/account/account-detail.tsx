export { AccountDetailScreen as default } from "@/features/accounts/AccountDetailScreen";
