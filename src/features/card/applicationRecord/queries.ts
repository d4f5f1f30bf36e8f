import {
  useQuery,
  useQueryClient,
  type QueryClient,
  type UseMutationOptions,
  type UseQueryOptions,
} from "@tanstack/react-query";
import { useMemo } from "react";
import { keepChange } from "@/core/readAfterChanges";
import { useMutation } from "@/core/useMutation";
import { useIsCovered } from "@/ui/useIsCovered";
import type {
  CardApplication,
  CardApplicationFields,
  CardApplicationUpdate,
  CardDocumentUpload,
} from "./model";
import {
  getCompletionLink,
  getProgress,
  getResumeStep,
  getStatusText,
  isApplicationApproved,
  needsVerification,
} from "./progress";
import { cardApplicationService } from "./service";

const all = ["card", "application"] as const;

export const cardApplicationKeys = {
  all,
  user: () => [...all, "user"] as const,
  allowedCountries: () => [...all, "allowed-countries"] as const,
  notAllowedCountries: () => [...all, "not-allowed-countries"] as const,
};

/** What a caller passes replaces the hook's own setting, handlers included. */
type QueryOptions<Data> = Partial<UseQueryOptions<Data>>;
type MutationOptions<Data, Input> = Partial<UseMutationOptions<Data, Error, Input>>;

const underReview = ["pending", "needsVerification", "manualReview"];

/** Polls only for the screen in front, because the spend tab stays mounted. */
export function useCardApplication(options?: QueryOptions<CardApplication | null>) {
  const isCovered = useIsCovered();
  return useQuery<CardApplication | null>({
    queryKey: cardApplicationKeys.user(),
    queryFn: cardApplicationService.getUserApplication,
    staleTime: 30_000,
    gcTime: 300_000,
    retry: false,
    refetchInterval: ({ state }) =>
      !isCovered && underReview.includes(state.data?.applicationStatus ?? "") && 30_000,
    ...options,
  });
}

type Countries = { countries: string[] };
const day = 86_400_000;
const rarelyChanges = { staleTime: day, gcTime: 7 * day };

export const useAllowedCountries = (options?: QueryOptions<Countries>) =>
  useQuery<Countries>({
    queryKey: cardApplicationKeys.allowedCountries(),
    queryFn: cardApplicationService.getAllowedCountries,
    ...rarelyChanges,
    ...options,
  });

export const useNotAllowedCountries = (options?: QueryOptions<Countries>) =>
  useQuery<Countries>({
    queryKey: cardApplicationKeys.notAllowedCountries(),
    queryFn: cardApplicationService.getNotAllowedCountries,
    ...rarelyChanges,
    ...options,
  });

/** Shows what a step has sent, also while reads still tell of the time before it. */
export const keepSent = (
  client: QueryClient,
  record: CardApplication,
  sent: CardApplicationUpdate,
) =>
  keepChange<CardApplication | null>(client, cardApplicationKeys.user(), (read) => ({
    ...record,
    ...read,
    ...sent,
  }));

export function useUpdateCardApplication(
  options?: MutationOptions<CardApplication, CardApplicationUpdate>,
) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: cardApplicationService.updateUserApplication,
    onSuccess(record, sent) {
      keepSent(client, record, sent);
      void client.invalidateQueries({ queryKey: cardApplicationKeys.all });
    },
    ...options,
    retry: options?.retry ?? false,
  });
}

export function useUploadCardDocument(options?: MutationOptions<unknown, CardDocumentUpload>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: cardApplicationService.uploadDocument,
    onSuccess: () => void client.invalidateQueries({ queryKey: cardApplicationKeys.user() }),
    ...options,
    retry: options?.retry ?? 2,
  });
}

export function useCardApplicationState() {
  const { data: application, isLoading, error, refetch } = useCardApplication();
  return {
    application,
    hasApplication: !!application?.userId,
    isApproved: isApplicationApproved(application),
    needsVerification: needsVerification(application),
    completionLink: getCompletionLink(application),
    status: getProgress(application),
    applicationStatus: application?.applicationStatus,
    statusText: getStatusText(application?.applicationStatus),
    statusReason: application?.applicationReason,
    isLoading,
    isApplicationLoading: isLoading,
    error,
    refetchApplication: refetch,
    refetchAll: async () => void (await refetch()),
  };
}

export function useCardApplicationResumeStep() {
  const { data } = useCardApplication();
  return useMemo(() => getResumeStep(data), [data]);
}

export function useCardApplicationFlow() {
  const update = useUpdateCardApplication();
  const upload = useUploadCardDocument();
  return {
    update: update.mutateAsync,
    isUpdating: update.isPending,
    submit: (fields: CardApplicationFields) =>
      update.mutateAsync({ ...fields, commitToVevozavo: true }),
    isSubmitting: update.isPending,
    uploadDocument: upload.mutateAsync,
    isUploadingDocument: upload.isPending,
    isProcessing: update.isPending || upload.isPending,
  };
}

export const useCardApplicationStatusText = (status?: string) => getStatusText(status);
