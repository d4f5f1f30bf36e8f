import { Reply, type Call } from "../world";

const API_KEY = "sandbox-places-key-00000000000000000000";

/** Of the languages that the real service knows, those that the app speaks. It refuses any other. */
const languages = ["en", "zh-CN", "zh-TW"];

/** Number, street, city, region, its short form, postal code, country and its code. */
const addresses = [
  ["12", "Harbour Street", "Sydney", "New South Wales", "NSW", "2000", "Australia", "AU"],
  ["48", "Collins Street", "Melbourne", "Victoria", "VIC", "3000", "Australia", "AU"],
  ["120", "Market Street", "San Francisco", "California", "CA", "94105", "United States", "US"],
  ["1", "Main Street", "Brooklyn", "New York", "NY", "11201", "United States", "US"],
  ["25", "King Street West", "Toronto", "Ontario", "ON", "M5L 2A1", "Canada", "CA"],
  ["10", "High Street", "Oxford", "England", "England", "OX1 4DB", "United Kingdom", "GB"],
  ["7", "Lindenstraße", "Berlin", "Berlin", "BE", "10969", "Germany", "DE"],
  ["100", "Songren Road", "Xinyi District", "Taipei City", "Taipei City", "110", "Taiwan", "TW"],
  ["88", "Queen's Road Central", "Central", "Hong Kong Island", "HK", "", "Hong Kong", "HK"],
] as const;

const component = (type: string, longText: string, shortText = longText) =>
  longText ? [{ longText, shortText, types: [type] }] : [];

const places = addresses.map(
  ([number, street, city, region, regionCode, postalCode, country, countryCode], index) => ({
    id: `place-${index + 1}`,
    mainText: `${number} ${street}`,
    secondaryText: `${city}, ${regionCode}, ${country}`,
    addressComponents: [
      ...component("street_number", number),
      ...component("route", street),
      ...component("locality", city),
      ...component("administrative_area_level_1", region, regionCode),
      ...component("country", country, countryCode),
      ...component("postal_code", postalCode),
    ],
  }),
);

const wordsOf = (text: string) =>
  text
    .toLowerCase()
    .split(/[\s,]+/)
    .filter(Boolean);

const failure = (code: number, status: string, message: string) =>
  new Reply(code, { error: { code, status, message } });

const withKey = (handler: (call: Call) => unknown) => (call: Call) =>
  call.headers["x-goog-api-key"] === API_KEY
    ? handler(call)
    : failure(403, "PERMISSION_DENIED", "The API key is missing or not valid");

/** The address search. It knows only the addresses above: type "street" to see some. */
export default () => ({
  routes: {
    "POST /places/v1/places:autocomplete": withKey(({ body }) => {
      const typed = wordsOf(typeof body?.input === "string" ? body.input : "");
      if (typed.length === 0) return failure(400, "INVALID_ARGUMENT", "input must not be empty");
      if (!languages.includes(body?.languageCode ?? "en")) {
        return failure(400, "INVALID_ARGUMENT", "languageCode is not supported");
      }
      const found = places.filter(({ mainText, secondaryText }) => {
        const words = wordsOf(`${mainText} ${secondaryText}`);
        return typed.every((start) => words.some((word) => word.startsWith(start)));
      });
      // The real service leaves an empty list out.
      if (found.length === 0) return {};
      return {
        suggestions: found.slice(0, 5).map(({ id, mainText, secondaryText }) => ({
          placePrediction: {
            placeId: id,
            structuredFormat: {
              mainText: { text: mainText },
              secondaryText: { text: secondaryText },
            },
          },
        })),
      };
    }),

    "GET /places/v1/places/:placeId": withKey(({ params, headers }) => {
      const fields = headers["x-goog-fieldmask"]?.split(",");
      if (!fields) return failure(400, "INVALID_ARGUMENT", "A field mask is required");
      const place = places.find(({ id }) => id === params.placeId);
      if (!place) return failure(404, "NOT_FOUND", "The place does not exist");
      const { addressComponents } = place;
      return fields.includes("addressComponents") ? { addressComponents } : {};
    }),
  },
});
