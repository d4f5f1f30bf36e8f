import { countries } from "countries-list";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";

export const allCountries = Object.entries(countries)
  .map(([code, { name }]) => ({ code, name }))
  .sort((a, b) => (a.name < b.name ? -1 : 1));

export const isCountry = (code: unknown) => allCountries.some((known) => known.code === code);

/** The card's waitlist. */
const service = (world: World) => {
  const entries = new Map<string, { country: string; nationality: string }>();
  return {
    entryOf: (person: Person) => entries.get(person.id),
    routes: {
      "GET /backend/v1/spend/wish-list/status": (call: Call) =>
        ok({ hasFilledWishList: entries.has(signedIn(world, call).id) }),

      "GET /backend/v1/spend/wish-list/countries-nationalities": (call: Call) => {
        signedIn(world, call);
        return ok({ countries: allCountries, nationalities: allCountries });
      },

      "PUT /backend/v1/spend/wish-list": (call: Call) => {
        const { id } = signedIn(world, call);
        const { country, nationality } = call.body ?? {};
        if (country !== "OTHER" && !isCountry(country)) throw new Refusal(400, "Unknown country");
        if (!isCountry(nationality)) throw new Refusal(400, "Unknown nationality");
        entries.set(id, { country, nationality });
        return ok({ country, nationality });
      },
    },
  };
};

export default service;
