import { useNavigation, useRouter } from "expo-router";
import { useEffect, useRef } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { ApiError, errorMessage } from "@/core/api/errors";
import { haptic } from "@/core/haptics";
import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/userStorage";
import { floor } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { useDrawCaptcha } from "../claim/useDrawCaptcha";
import { useLuckyDrawClaim } from "../claim/useLuckyDrawClaim";
import { useDrawLuckyDraw } from "../mutations";
import { claimSuccessParamsOf, navigateToLuckyDrawClaimSuccess } from "../navigation";
import { describePrize, formatPrizeAmount } from "../prize";
import { usePrizeToken } from "../useTokenDisplay";

const log = logger.child({ screen: "LuckyDrawRevealScreen" });

const CLAIM_FAILED = "Failed to claim lucky draw";

/** What a swipe sets off: the draw where one is due, then the claim. Each is sent at most once. */
export function useReveal(shareCode: string) {
  const { t } = useTranslation("luckyDrawSuccess");
  const router = useRouter();
  const state = useLuckyDrawClaim(shareCode);
  const { groupInfo, claimStatus, isDrawn } = state;
  const { token } = usePrizeToken(groupInfo);
  const drawing = useDrawLuckyDraw();
  const { verifyCaptcha } = useDrawCaptcha("lucky_draw_claim");
  const isShown = useIsShown();
  const hasRun = useRef(false);
  // The token lookup may end while the claim is on its way.
  const latestToken = useRef(token);
  useEffect(() => void (latestToken.current = token));

  function leaveFor(pathname: "/luckydraw/claim/unable-claim" | "/luckydraw/claim/[code]") {
    if (isShown()) router.replace({ pathname, params: { code: shareCode } });
  }

  function recordClaim(result: "success" | "failed", details: object) {
    const known = latestToken.current;
    const pool = known && formatPrizeAmount(groupInfo?.totalRewards ?? "0", known);
    return analyticsService.logCustomEvent("lucky_draw_claimed", {
      result,
      ...details,
      lucky_draw_id: shareCode,
      lucky_draw_amount: pool && result === "failed" ? Number(pool) : pool,
      user_id: signedInUserId(),
      lucky_draw_symbol: known?.symbol,
      chain_name: state.chainName,
      network_type: state.networkType,
    });
  }

  async function draw() {
    let won;
    try {
      const captchaToken = await verifyCaptcha();
      log.info("Captcha token received for draw");
      ({ won } = await drawing.mutateAsync({ shareCode, captchaToken }));
    } catch (error) {
      haptic.error();
      log.error("Draw failed", error);
      toast.error("Failed to draw", "Please try again");
      return;
    }
    if (won === true) await claim();
    else leaveFor("/luckydraw/claim/unable-claim");
  }

  async function claim() {
    try {
      const captchaToken = await verifyCaptcha();
      log.info("Captcha token received for claim");
      const share = await state.claimLuckyDraw(captchaToken);
      await recordClaim("success", { lucky_draw_reward_amount: share.rewardAmount });

      const { usdValue, amountWithSymbol } = describePrize(latestToken.current, share.rewardAmount);
      const title =
        usdValue === null
          ? t("successTitleInTokens", { amount: amountWithSymbol })
          : t("successTitle", { amount: floor(usdValue) });
      toast.success(title, t("addedToCurrentAccountTitle"));
      if (!isShown()) return;
      navigateToLuckyDrawClaimSuccess(router, {
        ...claimSuccessParamsOf(shareCode, groupInfo, latestToken.current, share),
        chainType: groupInfo?.chainType ?? "",
      });
    } catch (error) {
      haptic.error();
      const msg = error instanceof ApiError ? CLAIM_FAILED : errorMessage(error, CLAIM_FAILED);
      await recordClaim("failed", { msg });
      log.error("Claim failed", error);
      toast.error("Claim failed", msg);
    }
  }

  async function handleClaim() {
    if (hasRun.current) return;
    hasRun.current = true;
    log.debug("handleClaim called", { shareCode, claimStatus, isDrawn, type: groupInfo?.type });
    if (groupInfo?.type === "SCHEDULED" && !isDrawn) await draw();
    else if (claimStatus === "CAN_CLAIM") await claim();
    else if (claimStatus === "NOT_WINNER") leaveFor("/luckydraw/claim/unable-claim");
    // The claim screen explains every other standing.
    else leaveFor("/luckydraw/claim/[code]");
  }

  return {
    pool: groupInfo && describePrize(token, groupInfo.totalRewards),
    isLoading: state.isLoading,
    handleClaim,
  };
}

/** An answer that arrives after the user has left must not replace whatever screen they are on now. */
function useIsShown() {
  const navigation = useNavigation();
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => void (isMounted.current = false);
  }, []);
  return () => isMounted.current && navigation.isFocused();
}
