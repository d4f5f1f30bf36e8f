import {
  emptyAddress,
  withSelectedAddress,
  type AddressForm,
  type BillingAddress,
} from "@/features/card/applicationRecord/billingAddress";

/** The form for an address. Where that names no country, it starts with Australia. */
export const formOf = (address?: BillingAddress): AddressForm => ({
  ...emptyAddress,
  ...address,
  line2: address?.line2 ?? "",
  country: address?.country || "Australia",
  countryCode: address?.countryCode || "AU",
});

/** A result of the address search replaces the whole form. One that can't be read changes nothing. */
export function withSearchResult(form: AddressForm, selectedAddress: string) {
  const selected = withSelectedAddress(emptyAddress, selectedAddress);
  return selected === emptyAddress ? form : formOf(selected);
}
