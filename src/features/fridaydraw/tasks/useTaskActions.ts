import { useNavigation, useRouter, type Href } from "expo-router";
import { useState } from "react";
import { isAnswer, rawMessageOf } from "@/core/api/errors";
import { UnconfirmedRequest } from "@/core/api/sendOnce";
import { sleep } from "@/core/async";
import { logger } from "@/core/logger";
import { systemAlert } from "@/device/systemAlert";
import { i18n, useTranslation } from "@/i18n/i18n";
import type { RedeemOutcome } from "../actions/checkedRequests";
import { useActionCaptcha } from "../actions/useActionCaptcha";
import { getEntrySourceDefinition } from "../campaign";
import type { FridayDraw } from "../useFridayDraw";
import { useShowRetweetSheet } from "./retweetSheet";
import type { FridayDrawTask } from "./taskList";

export const log = logger.child({ component: "EarnMoreEntriesSection" });

const RETWEET_PROCESSING_MS = 8000;
const SUCCESS_MS = 1600;

/** Runs the task that the user pressed, and tells which row is busy and which has just earned entries. */
export function useTaskActions(draw: FridayDraw) {
  const { t } = useTranslation("fridayDraw.earnMore");
  const router = useRouter();
  const navigation = useNavigation();
  const verifyCaptcha = useActionCaptcha();
  const showRetweetSheet = useShowRetweetSheet();
  const [processingId, setProcessingId] = useState<string>();
  const [succeededId, setSucceededId] = useState<string>();

  const unless = (id: string) => (current: string | undefined) =>
    current === id ? undefined : current;

  async function whileProcessing<Result>(id: string, work: () => Promise<Result>) {
    setProcessingId(id);
    try {
      return await work();
    } finally {
      setProcessingId(unless(id));
    }
  }

  function markTaskSucceeded(id: string, logLine: string, entries: number) {
    log.info(logLine, { entries });
    setSucceededId(id);
    setTimeout(() => setSucceededId(unless(id)), SUCCESS_MS);
  }

  const alertAlreadyClaimed = () => systemAlert(t("alreadyClaimed"), t("alreadyClaimedMessage"));

  async function handleManualRetweetVerify(postLink: string, id: string) {
    try {
      const { verified, awardedEntries } = await draw.verifyRetweetByTweet(
        postLink,
        await verifyCaptcha(),
      );
      if (verified) markTaskSucceeded(id, "Manual retweet verify succeeded", awardedEntries);
      return verified;
    } catch (error) {
      log.error("Manual retweet verify failed", { error: rawMessageOf(error, "") });
      throw error;
    }
  }

  async function retweet({ id }: FridayDrawTask) {
    const { campaign, inviteCode, inviteLink, retweetTweetUrl } = draw;
    if (campaign && inviteLink && retweetTweetUrl) {
      const { metadata } = getEntrySourceDefinition(campaign, "RETWEET") ?? {};
      showRetweetSheet({
        inviteCode,
        inviteLink,
        quoteText: metadata?.quoteText ?? metadata?.template ?? undefined,
        retweetSourceLink: retweetTweetUrl,
        onManualVerify: (link) => whileProcessing(id, () => handleManualRetweetVerify(link, id)),
      });
    } else {
      systemAlert(t("taskUnavailable"), t("tweetNotReady"));
    }
    await sleep(RETWEET_PROCESSING_MS);
  }

  async function redeem(id: string, name: string, send: () => Promise<RedeemOutcome>) {
    const { status, awardedEntries } = await send();
    if (status === "AWARDED") markTaskSucceeded(id, `${name} entries awarded`, awardedEntries);
    else if (status === "ALREADY_CLAIMED") alertAlreadyClaimed();
    else systemAlert(t("notEligible"), t("notEligibleMessage"));
  }

  function open(href: Href) {
    if (!navigation.isFocused()) return;
    // Pushing a tab would mount a second set of tabs above the first.
    if (href === "/spend") router.dismissTo(href);
    else router.push(href);
  }

  /**
   * An activity that is not verified leads to the screen on which it is done. A check without an answer
   * doesn't: whoever has paid for the activity would pay again.
   */
  async function verify({ id, type, navigateTo }: FridayDrawTask) {
    const result = await draw.verifyEntrySource(type).catch((error: unknown) => {
      const context = { taskId: id, sourceType: type, error: rawMessageOf(error, "") };
      log.error("Entry source verification failed", context);
      if (!isAnswer(error)) throw error;
    });
    if (!result?.verified) return navigateTo && open(navigateTo);
    if (!result.awardedEntries) return alertAlreadyClaimed();
    markTaskSucceeded(id, `${type} verified and awarded`, result.awardedEntries);
  }

  function runTaskAction(task: FridayDrawTask) {
    switch (task.type) {
      case "RETWEET":
        return retweet(task);
      case "GRAND_SERIES":
        return redeem(task.id, "Grand series", draw.redeemGrandSeriesEntries);
      case "PRIZE":
        return redeem(task.id, "Prize", draw.redeemPrizeEntries);
      case "AMBASSADOR_DAVERIZUZ":
        return redeem(task.id, "Ambassador daverizuz", draw.redeemAmbassadorDaverizuzEntries);
      default:
        return verify(task);
    }
  }

  const handleTaskPress = (task: FridayDrawTask) =>
    void whileProcessing(task.id, () => runTaskAction(task)).catch((error: unknown) => {
      log.error("Task action failed", { taskId: task.id, error: rawMessageOf(error, "") });
      if (error instanceof UnconfirmedRequest) {
        systemAlert(i18n.t("common.unconfirmedTitle"), i18n.t("common.unconfirmedMessage"));
      } else {
        systemAlert(t("verifyFailed"), t("verifyFailedMessage"));
      }
    });

  return { processingId, succeededId, handleTaskPress };
}
