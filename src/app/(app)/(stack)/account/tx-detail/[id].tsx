export { TxDetailScreen as default } from "@/features/accounts/txDetail/TxDetailScreen";
