import { useQueryClient, type QueryKey } from "@tanstack/react-query";
import { sendOnce } from "@/core/api/sendOnce";
import { keepChange } from "@/core/readAfterChanges";
import { useMutation } from "@/core/useMutation";
import { useRefreshOwnBalances } from "@/wallet/balances/refreshOwn";
import { isFinalStatus, isJoinedStatus, isWinnerStatus } from "./drawStatus";
import type {
  ActivateGroupRequest,
  CancelActiveGroupResult,
  ClaimLuckyDrawResult,
  DrawLuckyDrawResult,
  LuckyDrawGroupStatus,
  UserClaimStatusResponse,
} from "./model";
import { luckyDrawKeys as keys } from "./queries";
import { luckyDrawService as service } from "./service";
import { PAYOUT_DELAY_MS } from "./useDrawWallet";

/*
 * No request here is repeated. Where a read follows a failure, it follows a refusal too: the platform
 * may resend a request whose connection broke, and the backend then refuses the second copy.
 */

interface CaptchaRequest {
  shareCode: string;
  captchaToken?: string | undefined;
}

function useCache() {
  const client = useQueryClient();
  return {
    set: (key: QueryKey, data: unknown) => void client.setQueryData(key, data),
    /** Keeps the viewer's new standing in a draw until a read tells of it, which `isKnown` recognises. */
    keepStanding(
      shareCode: string,
      standing: UserClaimStatusResponse,
      isKnown: (read: UserClaimStatusResponse) => unknown,
    ) {
      keepChange<UserClaimStatusResponse | null>(client, keys.userClaimStatus(shareCode), (read) =>
        read && isKnown(read) ? read : { ...read, ...standing },
      );
    },
    invalidate(...queryKeys: QueryKey[]) {
      for (const queryKey of queryKeys) void client.invalidateQueries({ queryKey });
    },
  };
}

const changeStatus = <Result>(
  groupId: string,
  expected: LuckyDrawGroupStatus,
  send: () => Promise<Result>,
) =>
  sendOnce<Partial<Result>>({
    send,
    async check() {
      const group = await service.getLuckyDrawInfoByGroupId(groupId);
      return group?.status === expected ? {} : null;
    },
    checkAfterRefusal: true,
  });

export function useCreateDraftGroup() {
  const cache = useCache();
  return useMutation({
    mutationFn: service.createDraftGroup,
    retry: false,
    onSuccess(group) {
      cache.set(keys.draftGroup(), group);
      cache.invalidate(keys.myGroups());
    },
    // The draft may exist although its reply was lost.
    onError: () => cache.invalidate(keys.draftGroup()),
  });
}

export function useCancelDraftGroup() {
  const cache = useCache();
  const refreshBalances = useRefreshOwnBalances();
  return useMutation({
    mutationFn: (groupId: string) =>
      changeStatus(groupId, "CANCEL", () => service.cancelDraftGroup(groupId)),
    retry: false,
    onSuccess() {
      cache.set(keys.draftGroup(), null);
      cache.invalidate(keys.myGroups());
      // A draft that was funded gives its prize pool back.
      setTimeout(refreshBalances, PAYOUT_DELAY_MS);
    },
  });
}

export function useActivateGroup() {
  const cache = useCache();
  return useMutation({
    mutationFn: (request: ActivateGroupRequest) =>
      changeStatus(request.groupId, "ACTIVE", () => service.activateGroup(request)),
    retry: false,
    onSuccess() {
      cache.set(keys.draftGroup(), null);
      cache.invalidate(keys.all);
    },
  });
}

export function useCancelActiveGroup() {
  const cache = useCache();
  return useMutation({
    mutationFn: (groupId: string): Promise<CancelActiveGroupResult> =>
      changeStatus(groupId, "CANCEL", () => service.cancelActiveGroup(groupId)),
    retry: false,
    onSuccess: () => cache.invalidate(keys.all),
  });
}

const joinOnce = ({ shareCode, captchaToken }: CaptchaRequest) =>
  sendOnce({
    send: () => service.joinLuckyDraw(shareCode, captchaToken),
    async check() {
      const status = (await service.getUserClaimStatus(shareCode))?.claimStatus;
      // A final status proves nothing: somebody who came too late may get one too.
      return isJoinedStatus(status) && !isFinalStatus(status) ? {} : null;
    },
    checkAfterRefusal: true,
  });

export function useJoinLuckyDraw() {
  const cache = useCache();
  return useMutation({
    mutationFn: joinOnce,
    retry: false,
    onSuccess: (_reply, { shareCode }) =>
      cache.keepStanding(shareCode, { claimStatus: "JOINED" }, ({ claimStatus }) =>
        isJoinedStatus(claimStatus),
      ),
    // Also after a failure: the draw may have filled up or started.
    onSettled: (_reply, _error, { shareCode }) =>
      cache.invalidate(
        keys.userClaimStatus(shareCode),
        keys.groupInfo(shareCode),
        keys.joinedGroups(),
      ),
  });
}

const drawOnce = ({ shareCode, captchaToken }: CaptchaRequest) =>
  sendOnce<DrawLuckyDrawResult>({
    send: () => service.drawLuckyDraw(shareCode, captchaToken),
    async check() {
      const standing = await service.getUserClaimStatus(shareCode);
      return standing?.isDrawn ? { ...standing, won: isWinnerStatus(standing.claimStatus) } : null;
    },
    checkAfterRefusal: true,
  });

export function useDrawLuckyDraw() {
  const cache = useCache();
  return useMutation({
    mutationFn: drawOnce,
    retry: false,
    onSuccess({ claimStatus, isDrawn, userLuckyDraw }, { shareCode }) {
      const standing = { claimStatus, isDrawn, userLuckyDraw };
      cache.keepStanding(shareCode, standing, (read) => read.isDrawn);
      cache.invalidate(keys.groupInfo(shareCode), keys.joinedGroups());
    },
  });
}

const claimOnce = ({ shareCode, captchaToken }: CaptchaRequest) =>
  sendOnce<ClaimLuckyDrawResult>({
    async send() {
      const claim = await service.claimLuckyDraw(shareCode, captchaToken);
      if (!claim.operationHash) throw new Error("Failed to claim lucky draw");
      return claim;
    },
    async check() {
      const standing = await service.getUserClaimStatus(shareCode);
      return standing?.claimStatus === "ALREADY_CLAIMED" ? standing.userLuckyDraw : null;
    },
    checkAfterRefusal: true,
  });

export function useClaimLuckyDraw() {
  const cache = useCache();
  return useMutation({
    mutationFn: claimOnce,
    retry: false,
    onSuccess({ operationHash = null, rewardAmount = null }, { shareCode }) {
      const userLuckyDraw = { id: shareCode, operationHash, rewardAmount };
      const standing = { claimStatus: "ALREADY_CLAIMED", userLuckyDraw };
      cache.keepStanding(
        shareCode,
        standing,
        ({ claimStatus }) => claimStatus === standing.claimStatus,
      );
    },
    // Also after a failure: the last share may have gone, or the prize may be paid after all.
    onSettled: (_claim, _error, { shareCode }) =>
      cache.invalidate(
        keys.userClaimStatus(shareCode),
        keys.groupInfo(shareCode),
        keys.joinedGroups(),
      ),
  });
}
