import { getCountryCode } from "countries-list";
import {
  emptyAddress,
  parseBillingAddress,
  withSelectedAddress,
  type AddressForm,
  type BillingAddress,
} from "@/features/card/application/billingAddress";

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

/**
 * The address to save, or an error whose message is for the user. The country's code is never shown,
 * so it follows the name whenever that is a known one.
 */
export const homeAddressOf = (form: AddressForm) =>
  parseBillingAddress({
    ...form,
    countryCode: getCountryCode(form.country) || form.countryCode,
  });
