import { useQuery, useQueryClient, type QueryClient } from "@tanstack/react-query";
import { useAtomValue } from "jotai";
import { useMemo } from "react";
import { Answer, isAnswer, isRefused } from "@/core/api/errors";
import { keepChange } from "@/core/readAfterChanges";
import { store } from "@/core/store";
import { useMutation } from "@/core/useMutation";
import { dismissedPlanIdAtom } from "./deviceRecords";
import {
  hasNotLeft,
  isMoneyAway,
  isPlanOver,
  isUnderWay,
  type TransferPlan,
  type TransferPlanFilters,
  type TransferPlanStatus,
} from "./model";
import { transferPlanService } from "./service";

const all = ["transfer-plans"] as const;
const lists = () => [...all, "list"] as const;
const details = () => [...all, "detail"] as const;

export const transferPlanKeys = {
  all,
  lists,
  list: (filters: TransferPlanFilters) => [...lists(), filters] as const,
  head: () => [...lists(), "head"] as const,
  details,
  detail: (planId: string) => [...details(), planId] as const,
};

const listsStaleTime = 5000;
const detailStaleTime = 1000;

const invalidateLists = (client: QueryClient) =>
  client.invalidateQueries({ queryKey: transferPlanKeys.lists() });

function useList<Result>(name: string | TransferPlanFilters, queryFn: () => Promise<Result>) {
  return useQuery({ queryKey: [...lists(), name], queryFn, staleTime: listsStaleTime });
}

const itemsOf = async (filters: TransferPlanFilters) =>
  (await transferPlanService.getPlans(filters)).items;

const oldest = (status: TransferPlanStatus) =>
  itemsOf({ limit: 10, status, sortBy: "createdAt", sortOrder: "asc" });

export const useTransferPlans = (filters: TransferPlanFilters = {}) =>
  useList(filters, () => itemsOf(filters));
export const useInProgressPlans = () => useList("in-progress", () => oldest("IN_PROGRESS"));
export const usePendingPlans = () => useList("pending", () => oldest("PENDING"));
export const useFirstInProgressPlan = () =>
  useList("first-in-progress", transferPlanService.getFirstInProgressPlan);
export const useFirstActivePlan = () =>
  useList("first-active", transferPlanService.getFirstActivePlan);
/** The newest plan, or null. */
export const useHeadPlan = () => useList("head", transferPlanService.getHeadPlan);

export const useHasInProgressPlan = () => (useInProgressPlans().data ?? []).length > 0;

/**
 * The newest plan while it is under way, else null. Undefined until that is known. A dismissed plan
 * counts only once its money leaves, which another phone may still see to.
 */
export function useActivePlan(): TransferPlan | null | undefined {
  const { data: plan } = useHeadPlan();
  const dismissedPlanId = useAtomValue(dismissedPlanIdAtom, { store });
  if (plan === undefined) return undefined;
  if (!plan || !isUnderWay(plan)) return null;
  if (!hasNotLeft(plan)) return plan;
  if (dismissedPlanId === undefined) return undefined;
  return plan.planId === dismissedPlanId ? null : plan;
}

export const useHasActivePlan = () => Boolean(useActivePlan());

/** Whether the balances lack dollars that will arrive. */
export function useIsMoneyAway() {
  const plan = useActivePlan();
  return !!plan && isMoneyAway(plan);
}

interface PlanDetailOptions {
  /** Polls until the plan has a final status. */
  polling?: boolean | undefined;
  /** Polls whatever the status, because the device has sent something that will change it. */
  awaitsChange?: boolean | undefined;
  /** In milliseconds. */
  pollingInterval?: number | undefined;
  onComplete?: ((plan: TransferPlan) => void) | undefined;
  onError?: ((plan: TransferPlan) => void) | undefined;
}

async function fetchPlan(planId: string): Promise<TransferPlan> {
  const plan = await transferPlanService.getPlan(planId);
  if (!plan) throw new Answer(`Plan not found: ${planId}`);
  return plan;
}

export function usePlanDetail(
  planId: string | null | undefined,
  {
    polling = false,
    awaitsChange = false,
    pollingInterval = 3000,
    onComplete,
    onError,
  }: PlanDetailOptions = {},
) {
  const client = useQueryClient();
  return useQuery({
    queryKey: transferPlanKeys.detail(planId ?? ""),
    queryFn: async () => {
      const plan = await fetchPlan(planId!);
      if (plan.status === "COMPLETED") onComplete?.(plan);
      if (plan.status === "FAILED") onError?.(plan);
      if (isPlanOver(plan)) void invalidateLists(client);
      return plan;
    },
    enabled: Boolean(planId),
    staleTime: detailStaleTime,
    refetchInterval: ({ state: { data: plan, error } }) =>
      !isAnswer(error) &&
      (awaitsChange || (polling && !(plan && isPlanOver(plan)))) &&
      pollingInterval,
  });
}

/** Retrying is safe because of the idempotency key. A refusal is not retried. */
export function useCreatePlan() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: transferPlanService.createPlan,
    retry: (failures, error) => failures < 2 && !isRefused(error),
    onSuccess(plan) {
      const detail = transferPlanKeys.detail(plan.planId);
      client.setQueryData(detail, plan);
      // An old reply would have the forms offer the same move once more.
      keepChange<TransferPlan | null>(client, transferPlanKeys.head(), (head) =>
        head?.planId === plan.planId ? head : (client.getQueryData(detail) ?? plan),
      );
      void invalidateLists(client);
    },
  });
}

export function useTransferPlanQueryHelpers() {
  const client = useQueryClient();
  return useMemo(() => {
    const invalidate = (queryKey: readonly unknown[]) => client.invalidateQueries({ queryKey });
    return {
      invalidatePlan: (planId: string) => invalidate(transferPlanKeys.detail(planId)),
      invalidateAllPlans: () => invalidate(transferPlanKeys.all),
      invalidatePlanLists: () => invalidateLists(client),
      invalidateFirstInProgressPlan: () => invalidate([...lists(), "first-in-progress"]),
      invalidateHeadPlan: () => invalidate(transferPlanKeys.head()),
      setPlanData: (planId: string, plan: TransferPlan) =>
        client.setQueryData(transferPlanKeys.detail(planId), plan),
    };
  }, [client]);
}

export function usePrefetchPlanDetail() {
  const client = useQueryClient();
  return (planId: string) =>
    client.prefetchQuery({
      queryKey: transferPlanKeys.detail(planId),
      queryFn: () => fetchPlan(planId),
      staleTime: detailStaleTime,
    });
}

export const selectPlansByStatus = (
  plans: TransferPlan[] | undefined,
  status: TransferPlanStatus,
): TransferPlan[] => plans?.filter((plan) => plan.status === status) ?? [];
export const selectCompletedPlans = (plans: TransferPlan[] | undefined) =>
  selectPlansByStatus(plans, "COMPLETED");
export const selectFailedPlans = (plans: TransferPlan[] | undefined) =>
  selectPlansByStatus(plans, "FAILED");
