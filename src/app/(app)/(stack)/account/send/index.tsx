export { SendMoneyScreen as default } from "@/features/transfers/send/SendMoneyScreen";
