export { AddressSearchPage as default } from "@/features/card-application/steps/address/AddressSearchPage";
