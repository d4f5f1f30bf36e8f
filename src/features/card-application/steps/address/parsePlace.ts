export interface AddressComponent {
  longText?: string;
  shortText?: string;
  types?: string[];
}

/** The types that can name a city, best first. */
const cityTypes = [
  "locality",
  // In Britain and Sweden.
  "postal_town",
  "sublocality",
  "sublocality_level_1",
  "neighborhood",
  "administrative_area_level_3",
  "administrative_area_level_2",
];

/** Turns the places service's components into address fields. What they don't give is empty. */
export function parsePlace(components: AddressComponent[] = []) {
  const find = (type: string) => components.find(({ types }) => types?.includes(type));
  const long = (type: string) => find(type)?.longText ?? "";
  const short = (type: string) => find(type)?.shortText ?? "";
  const streetNumber = long("street_number");
  const streetName = long("route") || long("neighborhood");
  return {
    streetNumber,
    streetName,
    city: cityTypes.map(long).find(Boolean) ?? "",
    county: long("administrative_area_level_2"),
    stateShort: short("administrative_area_level_1"),
    stateLong: long("administrative_area_level_1"),
    countryShort: short("country"),
    countryLong: long("country"),
    zipCode: long("postal_code"),
    address: [streetNumber, streetName].filter(Boolean).join(" "),
  };
}
