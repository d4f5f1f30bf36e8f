import {
  countryCodeOf,
  emptyAddress,
  withSelectedAddress,
  type AddressForm,
  type BillingAddress,
} from "@/features/card/applicationRecord/billingAddress";

export const formOf = (address?: BillingAddress): AddressForm => ({
  ...emptyAddress,
  ...address,
  line2: address?.line2 ?? "",
});

/** A result of the address search replaces the whole form. One that can't be read changes nothing. */
export function withSearchResult(form: AddressForm, selectedAddress: string) {
  const selected = withSelectedAddress(emptyAddress, selectedAddress);
  return selected === emptyAddress ? form : formOf(selected);
}

/** The form after an edit. A chosen place keeps its country's code, which otherwise follows the typed name. */
export function withEdit(form: AddressForm, patch: Partial<AddressForm>, selectedAddress = "") {
  const isChosen =
    selectedAddress && withSelectedAddress(emptyAddress, selectedAddress).countryCode;
  if (isChosen || patch.country === undefined) return { ...form, ...patch };
  return { ...form, countryCode: countryCodeOf(patch.country), ...patch };
}
