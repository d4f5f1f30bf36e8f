import { abortAfter } from "@/core/async";
import { GOOGLE_PLACES_API_KEY, GOOGLE_PLACES_API_URL } from "@/core/constants";
import type { AddressComponent } from "./parsePlace";

export interface Place {
  placeId: string;
  structuredFormat: { mainText: { text: string }; secondaryText?: { text: string } };
}

export interface PlacesSession {
  languageCode: string;
  /** Google bills all requests with the same token as one search. */
  sessionToken: string;
}

const timeout = 10_000;

const fieldMask = [
  "addressComponents",
  "addressDescriptor",
  "adrFormatAddress",
  "formattedAddress",
  "location",
  "plusCode",
  "postalAddress",
  "shortFormattedAddress",
  "types",
  "viewport",
].join(",");

const request = <Body>(path: string, headers: Record<string, string>, init?: RequestInit) =>
  abortAfter(timeout, async (signal) => {
    const reply = await fetch(`${GOOGLE_PLACES_API_URL}/v1/${path}`, {
      ...init,
      headers: { ...headers, "X-Goog-Api-Key": GOOGLE_PLACES_API_KEY },
      signal,
    });
    if (!reply.ok) throw new Error(`The places service answered with status ${reply.status}`);
    return (await reply.json()) as Body;
  });

export async function suggestPlaces(input: string, session: PlacesSession): Promise<Place[]> {
  const { suggestions = [] } = await request<{ suggestions?: { placePrediction?: Place }[] }>(
    "places:autocomplete",
    { "Content-Type": "application/json" },
    { method: "POST", body: JSON.stringify({ input, ...session }) },
  );
  return suggestions.flatMap(({ placePrediction: place }) =>
    place?.structuredFormat ? [place] : [],
  );
}

export async function getAddressComponents(placeId: string, session: PlacesSession) {
  const query = new URLSearchParams({ ...session }).toString();
  const details = await request<{ addressComponents?: AddressComponent[] }>(
    `places/${encodeURIComponent(placeId)}?${query}`,
    { "X-Goog-FieldMask": fieldMask },
  );
  return details.addressComponents;
}
