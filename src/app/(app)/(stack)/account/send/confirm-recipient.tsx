export { ConfirmRecipientScreen as default } from "@/features/transfers/recipient/ConfirmRecipientScreen";
