/*
 * The way of a lucky draw from the press of "Create":
 *
 * 1. `validation` checks the form, and `form` turns it into a request.
 * 2. `ownDraft` creates a draft at the backend, which allows each user one. The user's other phone may be paying
 *    for it.
 * 3. `pendingDraw` stores the draw on this phone, and only then `useLuckyDrawCreator` pays its vault.
 * 4. `finishing` makes it live, or cancels it, for which the backend returns the money. `nextAction` decides.
 * 5. `closeDraw` tells its creator that it is live.
 *
 * A draw that was paid for goes on at 4 before another one is made, unless its creator has heard that it is live:
 * when the create screen opens, and at the next press there. `finishPaidDraws` does the same without the screen,
 * at the app's start, at a sign-in, and when a late payment lands.
 */

import { rawMessageOf } from "@/core/api/errors";
import { explainFailure } from "@/core/api/explainFailure";
import { UnconfirmedRequest } from "@/core/api/sendOnce";
import { sleep } from "@/core/async";
import { correctedNow } from "@/core/clock";
import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/session/tokenManager";
import { systemAlert } from "@/device/systemAlert";
import { toBigNumber, wholeNumberOf } from "@/i18n/format";
import { i18n, type TextKey } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { formatStartTime } from "../drawStatus";
import type { LuckyDrawSuccessParams } from "../navigation";
import { closeDraw, liveDraws, type OpenForm } from "./closeDraw";
import {
  BLOCK_SYNC_MS,
  cancelDraft,
  checkUser,
  DrawCancelled,
  finishDraw,
  inTurn,
  recordEvent,
  resumePendingDraw,
  timed,
  type Run,
  type Step,
} from "./finishing";
import { draftRequestOf, type DrawForm } from "./form";
import { abandonedDraft, createOwnDraft, currentDraft, DraftInUse, isNewDraft } from "./ownDraft";
import { fundingLabelOf, pendingDraws, type PendingDraw } from "./pendingDraw";
import { reasonOf, type LuckyDrawCreator } from "./useLuckyDrawCreator";
import { getFirstErrorMessage, validateLuckyDrawCreation } from "./validation";

const log = logger.child({ screen: "CreateLuckyDrawScreen" });

const stepTexts: Record<Exclude<Step, "validation">, TextKey> = {
  cleanupDraft: "createLuckyDraw.errors.cleanupDraft",
  createDraftGroup: "createLuckyDraw.errors.createDraft",
  fundVaultAddress: "createLuckyDraw.errors.transferFunds",
  waitingForBlockSync: "createLuckyDraw.errors.waitingConfirmation",
  activateGroup: "createLuckyDraw.errors.activateDraw",
  navigation: "createLuckyDraw.errors.navigation",
};

/** The create screen. Its user may go on to something else while a run works. */
export interface CreateScreen extends OpenForm {
  /** Has whoever holds the phone prove to be its user, if that is switched on. */
  guard: () => Promise<boolean>;
}

interface CreationRun extends Run {
  creator: LuckyDrawCreator;
  screen: CreateScreen;
  /** Asks at most once in a run. */
  guard: () => Promise<boolean>;
}

/**
 * Finishes the draw that an earlier run has paid for, if there is one. Otherwise creates a new draw from
 * the form, if one is given. Failures are reported to the user and never thrown.
 */
export function runCreation(
  creator: LuckyDrawCreator,
  screen: CreateScreen,
  form?: DrawForm,
): Promise<void> {
  const userId = signedInUserId();
  const liveBefore = liveDraws.size;
  // The phone may fall asleep while the press waits for its turn.
  const confirmedAt = Date.now();
  return inTurn(async () => {
    if (!userId || userId !== signedInUserId()) return;
    // An earlier draw went live while the press waited. Its user may have meant that one, and hears of it first.
    if (form && liveDraws.size > liveBefore) return;
    let isAllowed: Promise<boolean> | undefined;
    const guard = () => (isAllowed ??= screen.guard());
    const run: CreationRun = { creator, screen, guard, userId, step: "activateGroup", event: {} };
    const voidFunding = async (draw: PendingDraw) => {
      if (form && (await mayCreate(run, form))) await creator.voidFunding(draw);
    };
    try {
      const resumed = await resumePendingDraw(run, form && voidFunding);
      const draw = resumed ?? (form && (await createDraw(run, form, confirmedAt)));
      if (!draw) return;
      // Meanwhile another amount may have been typed.
      const isAskedFor = form && toBigNumber(form.amount).eq(draw.success.totalPrizeUsd);
      await closeDraw(run, draw, isAskedFor ? screen : undefined);
    } catch (error) {
      if (userId === signedInUserId()) await reportFailure(run, error);
    }
  });
}

/** Throws for a form that breaks a rule. False when whoever holds the phone may not spend its user's money. */
function mayCreate(run: CreationRun, form: DrawForm): Promise<boolean> {
  const { creator } = run;
  run.event = {
    lucky_draw_draws: form.count,
    lucky_draw_amount: Number(draftRequestOf(form).totalAmount),
    lucky_draw_chain: creator.chainId,
    lucky_draw_network_type: creator.networkType,
    lucky_draw_symbol: form.asset.symbol,
  };

  run.step = "validation";
  validate(form);
  return run.guard();
}

async function createDraw(
  run: CreationRun,
  form: DrawForm,
  confirmedAt: number,
): Promise<PendingDraw | undefined> {
  const { creator, userId } = run;
  if (!(await mayCreate(run, form))) return undefined;

  run.step = "cleanupDraft";
  let earlier = await currentDraft(userId, await creator.readDraftGroup());
  const abandoned = await abandonedDraft(userId, earlier);
  if (abandoned) {
    await cancelDraft(run, abandoned);
    earlier = undefined;
    await sleep(300);
  }

  run.step = "createDraftGroup";
  const request = draftRequestOf(form);
  const draft = await createOwnDraft(userId, earlier?.id, () => creator.createDraftGroup(request));
  const { groupId, vaultAddress, rewardAmounts } = draft;
  run.event["lucky_draw_id"] = groupId;
  const { startDelaySeconds } = request;
  const success: LuckyDrawSuccessParams = {
    shareCode: draft.shareCode,
    totalPrizeUsd: form.amount,
    tokenSymbol: form.asset.symbol,
    drawType: form.drawType,
    chainName: creator.networkType === "SOLANA" ? "Solana" : "Base",
    ...(startDelaySeconds && {
      scheduledDate: formatStartTime(new Date(Date.now() + startDelaySeconds * 1000)),
    }),
  };
  const { tokenAddress } = request;
  const funding = {
    chainId: creator.chainId,
    vaultAddress,
    tokenAddress,
    amount: draft.totalAmount,
  };
  const startedAt = correctedNow();
  const draw = { groupId, rewardAmounts, funding, startedAt, success, event: run.event };
  return handleAutoFundAndActivate(run, draw, confirmedAt);
}

async function handleAutoFundAndActivate(run: CreationRun, draw: PendingDraw, confirmedAt: number) {
  const { creator, userId } = run;
  const { groupId } = draw;
  const { vaultAddress, tokenAddress, amount } = draw.funding;
  run.step = "fundVaultAddress";
  await pendingDraws.write(userId, draw);
  checkUser(run);
  const funding = {
    groupId,
    vaultAddress,
    tokenAddress,
    totalAmountOverride: amount,
    label: fundingLabelOf(draw),
    confirmedAt,
  };
  const unknown = await timed("Vault funding", () => creator.fundVaultAddress(funding)).then(
    () => undefined,
    (error: unknown) => {
      if (error instanceof OutcomeUnknown) return error;
      throw error;
    },
  );

  run.step = "waitingForBlockSync";
  await sleep(BLOCK_SYNC_MS);
  if (unknown) return finishDraw(run, draw, { funding: "open", unknown });
  if (isNewDraft(groupId)) return finishDraw(run, draw, { funding: "landed" });
  // The phone may have slept since it paid, until it was too late for the draw.
  return resumePendingDraw(run);
}

function validate({ amount, count, asset, drawType, limitEntries, limitText }: DrawForm) {
  const userBalanceUsd = asset.balanceUsd ?? "0";
  const result = validateLuckyDrawCreation({
    usdValue: amount,
    count,
    userBalanceUsd,
    drawType,
    limitEntries,
    maxParticipants: wholeNumberOf(limitText),
  });
  if (result.isValid) return;
  log.warn("Validation failed", { errors: result.errors, amount, count, userBalanceUsd });
  throw new Error(getFirstErrorMessage(result) ?? "Unknown validation error");
}

async function reportFailure(run: CreationRun, error: unknown) {
  const { step, screen } = run;
  const message = rawMessageOf(error, "Unknown error");
  const prefix = step === "validation" ? "Validation Error" : `Error at step '${step}'`;
  await recordEvent(run, { result: "failed", msg: `${prefix}: ${message}` });
  log.error("Failed to create lucky draw", error, { step, groupId: run.event["lucky_draw_id"] });

  if (step === "validation") {
    toast.error(i18n.t("createLuckyDraw.errors.cannotCreate"), message);
    return;
  }
  const { type, title, message: text } = describeFailure(step, error);
  if (screen.isInFront()) systemAlert(title, text);
  // Whoever has left the form may be making another payment, which must not seem to have failed.
  else toast[type](i18n.t("friends.luckyDraw"), text);
}

function describeFailure(step: Exclude<Step, "validation">, error: unknown) {
  if (error instanceof OutcomeUnknown || error instanceof DrawCancelled) {
    return { type: "info" as const, title: i18n.t("friends.luckyDraw"), message: error.message };
  }
  if (error instanceof DraftInUse) {
    const title = i18n.t("createLuckyDraw.errors.cannotCreate");
    return { type: "error" as const, title, message: error.message };
  }
  const failed = i18n.t("createLuckyDraw.errors.failedMessage", { step: i18n.t(stepTexts[step]) });
  const own = { title: i18n.t("common.error"), message: failed };
  if (error instanceof UnconfirmedRequest && step === "activateGroup") {
    return explainFailure(error, own);
  }
  const reason = reasonOf(error, "");
  return { type: "error" as const, ...own, message: reason ? `${failed}\n${reason}` : failed };
}
