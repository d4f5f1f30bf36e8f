import { useQuery, useQueryClient } from "@tanstack/react-query";
import { logger } from "@/core/logger";
import { keepChange } from "@/core/readAfterChanges";
import { useMutation } from "@/core/useMutation";
import { useTranslation } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import {
  getCountriesAndNationalities,
  getWishListStatus,
  updateWishList,
  type Country,
  type WishListStatus,
} from "./service";

const log = logger.child({ hook: "useUpdateWishList" });

export const spendKeys = {
  all: ["spend"] as const,
  wishListStatus: () => ["spend", "wish-list-status"] as const,
  countriesAndNationalities: () => ["spend", "countries-nationalities"] as const,
};

export const OTHER_COUNTRY = { label: "Other", value: "OTHER" };

export const useWishListStatus = () =>
  useQuery({ queryKey: spendKeys.wishListStatus(), queryFn: getWishListStatus });

const usable = (rows: Country[] | undefined) => rows?.filter((row) => row?.code) ?? [];

export const useCountriesAndNationalities = () =>
  useQuery({
    queryKey: spendKeys.countriesAndNationalities(),
    async queryFn() {
      const lists = await getCountriesAndNationalities();
      const other = { code: OTHER_COUNTRY.value, name: OTHER_COUNTRY.label };
      return {
        ...lists,
        countries: [...usable(lists.countries), other],
        nationalities: usable(lists.nationalities),
      };
    },
    staleTime: 3_600_000,
  });

/** Joins the waitlist, and tells how that ended even to a user who has left the screen. */
export function useUpdateWishList() {
  const { t } = useTranslation("cardWaitlist.toast");
  const client = useQueryClient();
  return useMutation({
    mutationFn: updateWishList,
    // A user has one entry, which a repeated request only overwrites.
    retry: 2,
    onSuccess() {
      toast.success(t("joinSuccessTitle"), t("joinSuccessSubtitle"));
      const queryKey = spendKeys.wishListStatus();
      keepChange<WishListStatus>(client, queryKey, (read) => ({
        ...read,
        hasFilledWishList: true,
      }));
      void client.invalidateQueries({ queryKey });
    },
    onError(error) {
      log.error("Failed to join waitlist", error);
      toast.error(t("joinErrorTitle"), t("joinErrorSubtitle"));
    },
  });
}
