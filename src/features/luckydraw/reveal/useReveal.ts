import { useRouter } from "expo-router";
import { useEffect, useRef } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { ApiError, isRefused, rawMessageOf } from "@/core/api/errors";
import { explainFailure } from "@/core/api/explainFailure";
import { UnconfirmedRequest } from "@/core/api/sendOnce";
import { haptic } from "@/core/haptics";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import { logger } from "@/core/logger";
import { useProfile } from "@/core/profile";
import { joinReads } from "@/core/reads";
import { signedInUserId } from "@/core/session/tokenManager";
import { floor } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { isCaptchErr } from "@/shell/captcha/captcha";
import type { SwipeCardHandle } from "@/ui/SwipeCard";
import { toast } from "@/ui/toast/toast";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { useWalletAddresses } from "@/wallet/addresses";
import { useDrawCaptcha } from "../claim/useDrawCaptcha";
import { useLuckyDrawClaim } from "../claim/useLuckyDrawClaim";
import { creatorNameOf } from "../drawStatus";
import { useDrawLuckyDraw } from "../mutations";
import { claimSuccessParamsOf, navigateToLuckyDrawClaimSuccess } from "../navigation";
import { describePrize, formatPrizeAmount } from "../prize";
import { usePrizeToken } from "../useTokenDisplay";

const log = logger.child({ screen: "LuckyDrawRevealScreen" });

const CLAIM_FAILED = "Failed to claim lucky draw";

/** Returns a function that tells whether the present user has signed out since. */
function watchUser() {
  const user = signedInUserId();
  return () => signedInUserId() !== user;
}

/** What a swipe sets off: the draw where one is due, then the claim. Only a failure allows another swipe. */
export function useReveal(shareCode: string) {
  const { t } = useTranslation("luckyDrawSuccess");
  const router = useRouter();
  const state = useLuckyDrawClaim(shareCode);
  const { isLoading: isWalletLoading } = useWalletAddresses();
  const { walletsState } = useKeyState();
  const { profile } = useProfile();
  const { groupInfo, claimStatus, isDrawn } = state;
  const { token } = usePrizeToken(groupInfo);
  const pool = groupInfo ? describePrize(token, groupInfo.totalRewards) : null;
  const drawing = useDrawLuckyDraw();
  const { verifyCaptcha } = useDrawCaptcha("lucky_draw_claim");
  const whenInFront = useWhenInFront();
  const card = useRef<SwipeCardHandle>(null);
  const hasRun = useRef(false);
  // The token lookup may end while the claim is on its way.
  const latestToken = useRef(token);
  useEffect(() => void (latestToken.current = token));

  function leaveFor(pathname: "/luckydraw/claim/unable-claim" | "/luckydraw/claim/[code]") {
    whenInFront(() => router.replace({ pathname, params: { code: shareCode } }));
  }

  function allowAnotherSwipe() {
    hasRun.current = false;
    card.current?.reset();
  }

  function recordClaim(result: "success" | "failed", details: object) {
    const known = latestToken.current;
    const amount = known && formatPrizeAmount(groupInfo?.totalRewards ?? "0", known);
    return analyticsService.logCustomEvent("lucky_draw_claimed", {
      result,
      ...details,
      lucky_draw_id: shareCode,
      lucky_draw_amount: amount && result === "failed" ? Number(amount) : amount,
      user_id: signedInUserId(),
      lucky_draw_symbol: known?.symbol,
      chain_name: state.chainName,
      network_type: state.networkType,
    });
  }

  async function draw() {
    const hasSignedOut = watchUser();
    let won;
    try {
      const captchaToken = await verifyCaptcha();
      log.info("Captcha token received for draw");
      ({ won } = await drawing.mutateAsync({ shareCode, captchaToken }));
    } catch (error) {
      if (hasSignedOut()) return;
      haptic.error();
      log.error("Draw failed", error);
      // This is the standing of latecomers, who can never draw, and of some joiners, who can. Theirs may be
      // refused for its captcha, for instance.
      const isJoiner = groupInfo?.joiners?.some(({ user }) => user?.username === profile?.username);
      if (claimStatus === "JOIN_WINDOW_CLOSED" && isRefused(error) && !isJoiner) {
        return leaveFor("/luckydraw/claim/unable-claim");
      }
      if (!isCaptchErr(error)) toast.error("Failed to draw", "Please try again");
      return allowAnotherSwipe();
    }
    if (hasSignedOut()) return;
    if (won === true) await claim();
    else leaveFor("/luckydraw/claim/unable-claim");
  }

  async function claim() {
    // After a sign-out, a toast would tell the prize to whoever holds the phone.
    const hasSignedOut = watchUser();
    try {
      const captchaToken = await verifyCaptcha();
      log.info("Captcha token received for claim");
      const share = await state.claimLuckyDraw(captchaToken);
      if (hasSignedOut()) return;
      await recordClaim("success", { lucky_draw_reward_amount: share.rewardAmount });

      const { usdValue, amountWithSymbol } = describePrize(latestToken.current, share.rewardAmount);
      const title =
        usdValue === null
          ? t("successTitleInTokens", { amount: amountWithSymbol })
          : t("successTitle", { amount: floor(usdValue) });
      toast.success(title, t("addedToCurrentAccountTitle"));
      const params = {
        ...claimSuccessParamsOf(shareCode, groupInfo, latestToken.current, share),
        chainType: groupInfo?.chainType ?? "",
      };
      whenInFront(() => navigateToLuckyDrawClaimSuccess(router, params));
    } catch (error) {
      if (hasSignedOut()) return;
      if (error instanceof UnconfirmedRequest) {
        // The prize may have been paid. The claim screen reads the standing until it gets an answer.
        log.warn("Claim unconfirmed", { error });
        toast.info(t("unconfirmedTitle"), t("unconfirmedMessage"));
        leaveFor("/luckydraw/claim/[code]");
        return;
      }
      haptic.error();
      const msg = error instanceof ApiError ? CLAIM_FAILED : rawMessageOf(error, CLAIM_FAILED);
      await recordClaim("failed", { msg });
      log.error("Claim failed", error);
      if (!isCaptchErr(error)) {
        const own = { title: "Claim failed", message: CLAIM_FAILED };
        toast.error(own.title, explainFailure(error, own).message);
      }
      allowAnotherSwipe();
    }
  }

  async function handleClaim() {
    if (hasRun.current) return;
    hasRun.current = true;
    log.debug("handleClaim called", {
      shareCode,
      claimStatus,
      isDrawn,
      type: groupInfo?.type,
      totalPrizeUsd: pool?.usdValue,
      tokenInfo: token,
      creatorName: creatorNameOf(groupInfo),
    });
    if (groupInfo?.type === "SCHEDULED" && !isDrawn) await draw();
    else if (claimStatus === "CAN_CLAIM") await claim();
    else if (claimStatus === "NOT_WINNER") leaveFor("/luckydraw/claim/unable-claim");
    // The claim screen explains every other standing.
    else leaveFor("/luckydraw/claim/[code]");
  }

  function triggerCardFlip() {
    log.debug("triggerCardFlip started");
    void handleClaim();
  }

  // The prize goes to its address, without which the claim would throw.
  const wallet = {
    data: isWalletLoading ? undefined : true,
    isError: walletsState === "failed",
    // The key service asks again by itself.
    refetch: () => undefined,
  };
  const read = joinReads({ group: state.group, standing: state.standing, wallet });
  return { card, pool, read, triggerCardFlip };
}
