export { BillingAddressPage as default } from "@/features/card/settings/BillingAddressPage";
