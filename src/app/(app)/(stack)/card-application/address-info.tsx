export { AddressInfoPage as default } from "@/features/card-application/steps/address/AddressInfoPage";
