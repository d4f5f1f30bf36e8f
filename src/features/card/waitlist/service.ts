import { fetchClient } from "@/core/api/client";
import { unwrapData } from "@/core/api/unwrap";

export interface Country {
  code: string;
  name: string;
}

/** The backend calls the waitlist a wish list. Both fields are country codes. */
export interface WishListEntry {
  country: string;
  nationality: string;
}

export interface WishListStatus {
  hasFilledWishList: boolean;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/spend/wish-list/status": { data: WishListStatus };
    "GET /v1/spend/wish-list/countries-nationalities": {
      data: { countries?: Country[]; nationalities?: Country[] };
    };
    "PUT /v1/spend/wish-list": { body: WishListEntry; data: unknown };
  }
}

export const getWishListStatus = async () =>
  unwrapData(
    await fetchClient.GET("/v1/spend/wish-list/status"),
    "Failed to fetch wish list status",
  );

export const getCountriesAndNationalities = async () =>
  unwrapData(
    await fetchClient.GET("/v1/spend/wish-list/countries-nationalities"),
    "Failed to fetch countries and nationalities",
  );

export const updateWishList = async (body: WishListEntry) =>
  unwrapData(await fetchClient.PUT("/v1/spend/wish-list", { body }), "Failed to update wish list");
