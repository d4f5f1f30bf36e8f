import {
  countryCodeOf,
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

/**
 * The form after somebody has typed into it. A chosen place keeps its country's code. Any other address may have only
 * the default country's, which must not go with the name of another.
 */
export function withEdit(form: AddressForm, patch: Partial<AddressForm>, selectedAddress = "") {
  const edited = { ...form, ...patch };
  const isChosen =
    selectedAddress && withSelectedAddress(emptyAddress, selectedAddress).countryCode;
  if (isChosen || patch.country === undefined) return edited;
  return { ...edited, countryCode: countryCodeOf(patch.country) };
}
