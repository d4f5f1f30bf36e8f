import { useQuery, useQueryClient, type UseQueryOptions } from "@tanstack/react-query";
import { useCallback } from "react";
import { useMutation } from "@/core/useMutation";
import type { OfframpDetails, OnramperIntent, OnramperTransactionStatus } from "./model";
import { onramperService } from "./service";

export const onramperKeys = {
  all: ["onramper"],
  intents: (mode?: string) => [...onramperKeys.all, "intents", mode],
  intent: (id: string) => [...onramperKeys.all, "intent", id],
  unsentSale: (id: string) => [...onramperKeys.intent(id), "unsentSale"],
  transactionStatus: (id: string) => [...onramperKeys.all, "transactionStatus", id],
};

type Options<Data> = Pick<UseQueryOptions<Data>, "refetchInterval"> & { enabled?: boolean };

export const useOnramperIntents = ({
  mode,
  ...options
}: Options<OnramperIntent[]> & { mode?: string } = {}) =>
  useQuery<OnramperIntent[]>({
    queryKey: onramperKeys.intents(mode),
    queryFn: () => onramperService.getIntents({ mode }),
    staleTime: 30_000,
    ...options,
  });

export const useOnramperIntent = (
  id: string,
  { enabled = true, ...options }: Options<OnramperIntent> = {},
) =>
  useQuery<OnramperIntent>({
    queryKey: onramperKeys.intent(id),
    queryFn: () => onramperService.getIntent(id),
    enabled: enabled && id !== "",
    ...options,
  });

export const useOnramperTransactionStatus = (
  id: string,
  { enabled = true, ...options }: Options<OnramperTransactionStatus | null> = {},
) =>
  useQuery<OnramperTransactionStatus | null>({
    queryKey: onramperKeys.transactionStatus(id),
    queryFn: () => onramperService.getTransactionStatus(id),
    enabled: enabled && id !== "",
    // The page polls, and shows a failure until the next attempt.
    retry: false,
    ...options,
  });

/** A repeat only leaves an unused intent behind, which no list shows. */
export const useGetPartnerContext = () =>
  useMutation({ mutationFn: onramperService.getPartnerContext, retry: 2 });

/** A repeat writes the same values again. */
export const usePatchOfframpDetails = () =>
  useMutation({
    mutationFn: ({ id, details }: { id: string; details: Partial<OfframpDetails> }) =>
      onramperService.patchOfframpDetails(id, details),
    retry: 2,
  });

export function useInvalidateOnramperQueries() {
  const client = useQueryClient();
  return useCallback(() => void client.invalidateQueries({ queryKey: onramperKeys.all }), [client]);
}
