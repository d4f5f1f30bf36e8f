import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { getCountriesAndNationalities, getWishListStatus, updateWishList } from "./service";

export const spendKeys = {
  all: ["spend"] as const,
  wishListStatus: () => ["spend", "wish-list-status"] as const,
  countriesAndNationalities: () => ["spend", "countries-nationalities"] as const,
};

export const OTHER_COUNTRY = { label: "Other", value: "OTHER" };

export const useWishListStatus = () =>
  useQuery({ queryKey: spendKeys.wishListStatus(), queryFn: getWishListStatus });

export const useCountriesAndNationalities = () =>
  useQuery({
    queryKey: spendKeys.countriesAndNationalities(),
    async queryFn() {
      const lists = await getCountriesAndNationalities();
      const other = { code: OTHER_COUNTRY.value, name: OTHER_COUNTRY.label };
      return {
        ...lists,
        countries: [...(lists.countries ?? []), other],
        nationalities: lists.nationalities ?? [],
      };
    },
    staleTime: 3_600_000,
  });

export function useUpdateWishList() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: updateWishList,
    // A user has one entry, which a repeated request only overwrites.
    retry: 2,
    onSuccess: () => void client.invalidateQueries({ queryKey: spendKeys.wishListStatus() }),
  });
}
