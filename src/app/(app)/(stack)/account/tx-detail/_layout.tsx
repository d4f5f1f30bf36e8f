export { TxDetailLayout as default } from "@/features/accounts/txDetail/TxDetailLayout";
