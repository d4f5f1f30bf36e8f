import { getCountryDataList, getEmojiFlag } from "countries-list";

export interface Country {
  cca2: string;
  cca3: string;
  /** In English, whatever the app's language. */
  name: string;
  flag: string;
  /** With the plus sign; empty for a territory without one. */
  callingCode: string;
}

/** For these the list holds area codes, or codes that are no longer or not yet in use. */
const callingCodes: Record<string, number> = { DO: 1, PR: 1, XK: 383, VA: 39 };

/** Dropping the accents sorts like `localeCompare`, which is slow on Android. */
const sortKey = ({ name }: Country) =>
  name
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .toLowerCase();

export const countries: Country[] = getCountryDataList()
  .map(({ iso2, iso3, name, phone }) => {
    const code = callingCodes[iso2] ?? phone[0];
    return {
      cca2: iso2,
      cca3: iso3,
      name,
      flag: getEmojiFlag(iso2),
      callingCode: code ? `+${code}` : "",
    };
  })
  .sort((a, b) => (sortKey(a) < sortKey(b) ? -1 : 1));

/** For a picker. */
export const countryOptions = countries.map(({ cca2, name, flag }) => ({
  value: cca2,
  label: name,
  flag,
}));

/** Takes a code of two or three letters, in any case. */
export const getCountryByCode = (code: string) =>
  countries.find(({ cca2, cca3 }) => [cca2, cca3].includes(code.toUpperCase()));

export const getAllCountryCodes = () => countries.map(({ cca2 }) => cca2);

export const searchCountries = (query: string) =>
  countries.filter(({ name }) => name.toLowerCase().includes(query.toLowerCase()));

export const getCountryPhoneCode = (code: string) => getCountryByCode(code)?.callingCode ?? null;
