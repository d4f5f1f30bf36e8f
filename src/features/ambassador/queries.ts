import {
  keepPreviousData,
  useInfiniteQuery,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { sendOnce } from "@/core/api/sendOnce";
import { keepChange } from "@/core/readAfterChanges";
import { useMutation } from "@/core/useMutation";
import { exclusiveDaverizuzKeys } from "./exclusive/queries";
import type { ReferralBinding } from "./model";
import { cursorPages, numberedPages, PAGE_SIZE } from "./paging";
import {
  getUplineRevenueSharePercent,
  pickCreatorBonusItem,
  pickUplineRevenueShareRule,
} from "./rewardRules";
import * as service from "./service";
import type { DownlinesQuery, PageQuery, ReferralsQuery } from "./service";
import type { DashboardTimeRangeFilter } from "./timeRange";

const all = ["ambassador"];
const universal = [...all, "universal-referrals", "me"];
const downlines = [...all, "upline-ambassador", "downlines"];

export const ambassadorKeys = {
  all,
  profile: () => [...all, "profile", "me"],
  dashboardSummary: () => [...all, "dashboard", "summary"],
  myReferral: () => [...all, "referrals", "me"],
  myReferralList: (params: ReferralsQuery) => [...all, "referrals", "list", params],
  myReferralListInfinite: (params: ReferralsQuery) => [
    ...all,
    "referrals",
    "list",
    "infinite",
    params,
  ],
  milestoneSummary: () => [...all, "milestone", "me"],
  uplineRewardBps: () => [...all, "upline-reward-bps"],
  rewardRecords: (params: PageQuery) => [...all, "reward-records", params],
  rewardPayouts: (params: PageQuery) => [...all, "reward-payouts", params],
  inviteCodeLookup: (code: string) => [...all, "invite-codes", code],
  myDownlines: (params: DownlinesQuery) => [...universal, "downlines", params],
  myNetwork: (limit: number) => [...universal, "network", limit],
  myUpline: () => [...universal, "upline"],
  uplineDownlines: (filter: DashboardTimeRangeFilter) => [...downlines, filter],
  uplineRecordsForDownline: (id: string, filter: DashboardTimeRangeFilter) => [
    ...downlines,
    id,
    "reward-records",
    filter,
  ],
};

export const useMyAmbassadorProfile = ({ enabled = true } = {}) =>
  useQuery({
    queryKey: ambassadorKeys.profile(),
    queryFn: service.getMyProfile,
    staleTime: 300_000,
    enabled,
  });

export function useIsAmbassador() {
  const { data, isLoading } = useMyAmbassadorProfile();
  return { isAmbassador: data?.isAmbassador === true, isLoading };
}

export const useMyDashboardSummary = () =>
  useQuery({
    queryKey: ambassadorKeys.dashboardSummary(),
    queryFn: service.getMyDashboardSummary,
    staleTime: 120_000,
  });

export const useMyCreatorBonus = () =>
  useQuery({
    queryKey: ambassadorKeys.milestoneSummary(),
    queryFn: service.getMyAmbassadorMilestoneSummary,
    select: pickCreatorBonusItem,
    staleTime: 120_000,
  });

export const useUplineRevenueSharePercent = () =>
  useQuery({
    queryKey: ambassadorKeys.uplineRewardBps(),
    queryFn: service.listAmbassadorUplineRewardBps,
    select(rules) {
      const rule = pickUplineRevenueShareRule(rules);
      return (
        rule && getUplineRevenueSharePercent(rule.uplineRewardBps, rule.uplineRewardBpsDenominator)
      );
    },
    staleTime: 1_800_000,
  });

export function useSyncMyInviteCode() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: service.syncMyInviteCode,
    retry: 2,
    onSuccess: (profile) => client.setQueryData(ambassadorKeys.profile(), profile),
  });
}

export const useMyReferral = () =>
  useQuery({
    queryKey: ambassadorKeys.myReferral(),
    queryFn: service.getMyReferral,
    staleTime: 600_000,
  });

export function useBindReferral() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (body: { inviteCode: string }) =>
      sendOnce({
        send: () => service.bindReferral(body),
        async check() {
          const binding = await service.getMyReferral();
          const isThisOne = binding?.inviteCode.toLowerCase() === body.inviteCode.toLowerCase();
          return isThisOne ? binding : null;
        },
        // The backend refuses a second binding, also when the reply to the first one was lost.
        checkAfterRefusal: true,
      }),
    retry: false,
    // The save lasts until the binding is reread, so that no empty form shows in between.
    onSuccess(_reply, { inviteCode }) {
      const queryKey = ambassadorKeys.myReferral();
      keepChange<ReferralBinding | null>(client, queryKey, (read) => read ?? { inviteCode });
      // The binding opens the exclusive draw to this user.
      void client.invalidateQueries({ queryKey: exclusiveDaverizuzKeys.myState() });
      return client.invalidateQueries({ queryKey });
    },
    // The user may have linked a referrer on another phone.
    onError: () => void client.invalidateQueries({ queryKey: ambassadorKeys.myReferral() }),
  });
}

export const useMyReferralList = (params: ReferralsQuery) =>
  useQuery({
    queryKey: ambassadorKeys.myReferralList(params),
    queryFn: () => service.listMyReferrals(params),
    staleTime: 60_000,
  });

export const useMyReferralListInfinite = ({
  limit = PAGE_SIZE,
  search,
}: Omit<ReferralsQuery, "cursor"> = {}) =>
  useInfiniteQuery({
    queryKey: ambassadorKeys.myReferralListInfinite({ limit, search }),
    queryFn: ({ pageParam }) => service.listMyReferrals({ cursor: pageParam, limit, search }),
    ...cursorPages,
    staleTime: 60_000,
  });

export const useMyDownlinesInfinite = ({
  limit = PAGE_SIZE,
  ...filter
}: Omit<DownlinesQuery, "cursor"> = {}) =>
  useInfiniteQuery({
    queryKey: ambassadorKeys.myDownlines({ limit, ...filter }),
    queryFn: ({ pageParam }) =>
      service.listMyUniversalReferralDownlines({ cursor: pageParam, limit, ...filter }),
    ...cursorPages,
    placeholderData: keepPreviousData,
    staleTime: 60_000,
  });

export const useMyNetworkInfinite = (limit = PAGE_SIZE) =>
  useInfiniteQuery({
    queryKey: ambassadorKeys.myNetwork(limit),
    queryFn: ({ pageParam }) => service.getMyUniversalReferralNetwork({ cursor: pageParam, limit }),
    ...cursorPages,
    staleTime: 60_000,
  });

export const useMyUpline = () =>
  useQuery({
    queryKey: ambassadorKeys.myUpline(),
    queryFn: service.getMyUniversalReferralUpline,
    staleTime: 300_000,
  });

export const useMyUplineDownlinesInfinite = (filter: DashboardTimeRangeFilter) =>
  useInfiniteQuery({
    queryKey: ambassadorKeys.uplineDownlines(filter),
    queryFn: ({ pageParam }) =>
      service.listMyUplineDownlines({ ...filter, page: pageParam, pageSize: PAGE_SIZE }),
    ...numberedPages,
    staleTime: 60_000,
  });

export const useMyUplineRecordsForDownlineInfinite = (
  id: string,
  filter: DashboardTimeRangeFilter,
) =>
  useInfiniteQuery({
    queryKey: ambassadorKeys.uplineRecordsForDownline(id, filter),
    queryFn: ({ pageParam }) =>
      service.listMyUplineRecordsForDownline(id, {
        ...filter,
        page: pageParam,
        pageSize: PAGE_SIZE,
      }),
    ...numberedPages,
    staleTime: 60_000,
    enabled: id !== "",
  });

export const useInviteCodeLookup = (code: string, enabled = true) =>
  useQuery({
    queryKey: ambassadorKeys.inviteCodeLookup(code),
    queryFn: () => service.getByInviteCode(code),
    staleTime: 300_000,
    enabled: enabled && code !== "",
  });

export const useMyRewardRecords = (params: PageQuery, { enabled = true } = {}) =>
  useQuery({
    queryKey: ambassadorKeys.rewardRecords(params),
    queryFn: () => service.listMyRewardRecords(params),
    staleTime: 120_000,
    enabled,
  });

export const useMyRewardPayouts = (params: PageQuery) =>
  useQuery({
    queryKey: ambassadorKeys.rewardPayouts(params),
    queryFn: () => service.listMyRewardPayouts(params),
    staleTime: 120_000,
  });
