import { useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { useMutation } from "@/core/useMutation";
import { retryTwice } from "../kit/retry";
import { useCommand } from "../kit/useCommand";
import type { PayoutCompletion } from "./model";
import * as service from "./service";
import type { ListQuery, Reason, ReferralQuery } from "./service";

const all = ["ambassador-admin"];

export const ambassadorAdminKeys = {
  all,
  list: (query: ListQuery) => [...all, "list", query],
  user: (id: string) => [...all, "user", id],
  userReferrals: (id: string, query: ReferralQuery) => [...all, "user", id, "referrals", query],
  rewardLedgers: (query: ListQuery) => [...all, "reward-ledgers", query],
  rewardRecords: (query: ListQuery) => [...all, "reward-records", query],
  rewardRecord: (id: string) => [...all, "reward-records", "detail", id],
  rewardPayouts: (query: ListQuery) => [...all, "reward-payouts", query],
  rewardPayout: (id: string) => [...all, "reward-payouts", "detail", id],
};

const keys = ambassadorAdminKeys;
const staleTime = 30_000;

export const useAdminAmbassadorList = (query: ListQuery) =>
  useQuery({
    queryKey: keys.list(query),
    queryFn: () => service.listAmbassadors(query),
    staleTime,
  });

export const useAdminUserProfile = (id = "") =>
  useQuery({
    queryKey: keys.user(id),
    queryFn: () => service.getUserProfile(id),
    enabled: !!id,
    staleTime,
  });

export const useAdminUserReferrals = (id = "", query: ReferralQuery = {}) =>
  useQuery({
    queryKey: keys.userReferrals(id, query),
    queryFn: () => service.listUserReferrals(id, query),
    enabled: !!id,
  });

export const useAdminRewardLedgers = (query: ListQuery) =>
  useQuery({
    queryKey: keys.rewardLedgers(query),
    queryFn: () => service.listRewardLedgers(query),
    staleTime,
  });

export const useInfiniteAdminRewardLedgers = (query: ListQuery) =>
  useInfiniteQuery({
    queryKey: [...keys.rewardLedgers(query), "infinite"],
    queryFn: ({ pageParam }) => service.listRewardLedgers({ ...query, page: pageParam }),
    initialPageParam: 1,
    getNextPageParam: (page) => service.nextLedgerPage(page),
    staleTime,
  });

export const useAdminRewardRecords = (query: ListQuery) =>
  useQuery({
    queryKey: keys.rewardRecords(query),
    queryFn: () => service.listRewardRecords(query),
    staleTime,
  });

export const useAdminRewardRecord = (id = "") =>
  useQuery({
    queryKey: keys.rewardRecord(id),
    queryFn: () => service.getRewardRecord(id),
    enabled: !!id,
  });

export const useAdminRewardPayouts = (query: ListQuery) =>
  useQuery({
    queryKey: keys.rewardPayouts(query),
    queryFn: () => service.listRewardPayouts(query),
    staleTime,
  });

export const useAdminRewardPayout = (id = "") =>
  useQuery({
    queryKey: keys.rewardPayout(id),
    queryFn: () => service.getRewardPayout(id),
    enabled: !!id,
  });

export const useGrantAmbassador = () => useCommand(all, service.grantAmbassador);

export const useRevokeAmbassador = () =>
  useCommand(all, ({ userId, payload }: { userId: string; payload: Reason }) =>
    service.revokeAmbassador(userId, payload),
  );

/** Never retried: every request makes another record. */
export const useCreatePayout = () => useCommand(all, service.createRewardPayout, false);

export const useConfirmPayout = () =>
  useCommand(all, ({ payoutId, payload }: { payoutId: string; payload: PayoutCompletion }) =>
    service.confirmRewardPayout(payoutId, payload),
  );

export const useRetryPayout = () =>
  useCommand(all, ({ payoutId, payload }: { payoutId: string; payload: Reason }) =>
    service.retryRewardPayout(payoutId, payload),
  );

export const useSimulateCardActivate = () =>
  useMutation({ mutationFn: service.simulateCardActivate, retry: retryTwice });

export const useSimulateFirstSpend = () =>
  useMutation({ mutationFn: service.simulateFirstSpend, retry: retryTwice });
