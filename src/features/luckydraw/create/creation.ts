import { analyticsService } from "@/core/analytics/analyticsService";
import { errorMessage, failureStatus, isRefused } from "@/core/api/errors";
import { UnconfirmedRequest } from "@/core/api/sendOnce";
import { createQueue, sleep } from "@/core/async";
import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/userStorage";
import { systemAlert } from "@/device/systemAlert";
import { i18n, type TextKey } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { getDefaultChainId } from "@/wallet/chains";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { paymentStatus } from "@/wallet/payments/payOnce";
import { formatStartTime } from "../drawStatus";
import type { LuckyDrawSuccessParams } from "../navigation";
import { luckyDrawService } from "../service";
import { draftRequestOf, wholeNumberOf, type DrawForm } from "./form";
import { forgetPendingDraw, fundingOf, pendingDraws, type PendingDraw } from "./pendingDraw";
import type { LuckyDrawCreator } from "./useLuckyDrawCreator";
import { getFirstErrorMessage, validateLuckyDrawCreation } from "./validation";

const log = logger.child({ screen: "CreateLuckyDrawScreen" });

/** The backend needs this long to see the vault's funds on the chain. */
const BLOCK_SYNC_MS = 2000;

const stepTexts = {
  cleanupDraft: "createLuckyDraw.errors.cleanupDraft",
  createDraftGroup: "createLuckyDraw.errors.createDraft",
  fundVaultAddress: "createLuckyDraw.errors.transferFunds",
  waitingForBlockSync: "createLuckyDraw.errors.waitingConfirmation",
  activateGroup: "createLuckyDraw.errors.activateDraw",
  navigation: "createLuckyDraw.errors.navigation",
} satisfies Record<string, TextKey>;

/** One run of the flow. `step` and `event` follow its progress, for the failure report. */
interface Run {
  creator: LuckyDrawCreator;
  userId: string;
  step: "validation" | keyof typeof stepTexts;
  event: PendingDraw["event"];
}

/** A run goes on after its screen has closed, and the next one must not take its draw for an abandoned one. */
const inTurn = createQueue();

/**
 * Finishes the draw that an earlier run has paid for, if there is one. Otherwise creates a new draw from
 * the form, if one is given. Failures are reported to the user and never thrown.
 */
export function runCreation(
  creator: LuckyDrawCreator,
  showSuccess: (params: LuckyDrawSuccessParams) => void,
  form?: DrawForm,
): Promise<void> {
  const userId = signedInUserId();
  return inTurn(async () => {
    if (!userId || userId !== signedInUserId()) return;
    const run: Run = { creator, userId, step: "activateGroup", event: {} };
    try {
      const resumed = await resumePendingDraw(run, { mayResend: form !== undefined });
      const draw = resumed ?? (form && (await createDraw(run, form)));
      if (!draw) return;
      run.step = "navigation";
      await forgetPendingDraw(userId, draw.groupId);
      await recordEvent(run, { result: "success" });
      if (userId === signedInUserId()) showSuccess(draw.success);
    } catch (error) {
      if (userId === signedInUserId()) await reportFailure(run, error);
    }
  });
}

/** Stops a run whose user has signed out. The stored draw is finished on their next visit. */
function checkUser({ userId }: Run) {
  if (userId !== signedInUserId()) throw new Error("The creator has signed out");
}

async function createDraw(run: Run, form: DrawForm): Promise<PendingDraw> {
  const { creator } = run;
  const request = draftRequestOf(form);
  run.event = {
    lucky_draw_draws: form.count,
    lucky_draw_amount: Number(request.totalAmount),
    lucky_draw_chain: creator.chainId,
    lucky_draw_network_type: creator.networkType,
    lucky_draw_symbol: form.asset.symbol,
  };

  run.step = "validation";
  validate(form);

  run.step = "cleanupDraft";
  const abandoned = await creator.readDraftGroup();
  if (abandoned) {
    await creator.cancelDraftGroup(abandoned.id);
    await sleep(300);
  }

  run.step = "createDraftGroup";
  const draft = await creator.createDraftGroup(request);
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
  return handleAutoFundAndActivate(run, {
    groupId,
    rewardAmounts,
    funding,
    success,
    event: run.event,
  });
}

async function handleAutoFundAndActivate(run: Run, draw: PendingDraw) {
  const { creator, userId } = run;
  const { groupId } = draw;
  const { vaultAddress, tokenAddress, amount } = draw.funding;
  run.step = "fundVaultAddress";
  await pendingDraws.write(userId, draw);
  checkUser(run);
  const funding = { groupId, vaultAddress, tokenAddress, totalAmountOverride: amount };
  const unknown = await timed("Vault funding", () => creator.fundVaultAddress(funding)).then(
    () => undefined,
    (error: unknown) => {
      if (error instanceof OutcomeUnknown) return error;
      throw error;
    },
  );

  run.step = "waitingForBlockSync";
  await sleep(BLOCK_SYNC_MS);
  return activate(run, draw, unknown);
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

/** Returns the stored draw once it is active, or nothing when there is none left to finish. */
async function resumePendingDraw(run: Run, { mayResend }: { mayResend: boolean }) {
  const draw = await pendingDraws.read(run.userId);
  if (!draw) return undefined;
  run.event = draw.event;
  let funding = await readFunding(run, draw);
  // The draw may be live already, so a failed read is not a failed activation.
  const status =
    funding &&
    (await readStatus(draw.groupId).catch((error: unknown) => {
      throw new UnconfirmedRequest(error);
    }));
  if (status === "ACTIVE") return draw;

  // On Base a payment that never reached the bundler stays open for ever. On Solana it expires.
  const isOpenOnBase =
    funding?.status === "unknown" && draw.funding.chainId === getDefaultChainId();
  if (status === "DRAFT" && isOpenOnBase && mayResend) {
    checkUser(run);
    const wasVoided = await timed("Vault funding", () => run.creator.resendFunding(draw));
    await sleep(BLOCK_SYNC_MS);
    if (wasVoided) return activateOrDiscard(run, draw);
    funding = await readFunding(run, draw);
  }
  if (status === "DRAFT" && funding) {
    return activate(run, draw, funding.status === "unknown" ? funding.error : undefined);
  }
  await forgetPendingDraw(run.userId, draw.groupId);
  return undefined;
}

/** For a voided funding. Its first copy may have landed just before, which the backend will see. */
async function activateOrDiscard(run: Run, draw: PendingDraw) {
  const { creator, userId } = run;
  checkUser(run);
  try {
    await creator.activateGroup(draw.groupId, draw.rewardAmounts, { silent: true });
    return draw;
  } catch (error) {
    if (!isRefused(error) || (await readStatus(draw.groupId)) !== "DRAFT") throw error;
    await creator.cancelDraftGroup(draw.groupId);
    await forgetPendingDraw(userId, draw.groupId);
    return undefined;
  }
}

/** Undefined when it is certain that no money has moved. */
async function readFunding(run: Run, { groupId }: PendingDraw) {
  // The journal shows only the signed-in user's payments.
  checkUser(run);
  const funding = await paymentStatus(fundingOf(groupId));
  return funding?.status === "failed" ? undefined : funding;
}

/** Null for a group that the backend no longer has. */
async function readStatus(groupId: string) {
  try {
    const group = await luckyDrawService.getLuckyDrawInfoByGroupId(groupId);
    if (!group) throw new Error("Failed to load lucky draw");
    return group.status;
  } catch (error) {
    if (failureStatus(error) === 404) return null;
    throw error;
  }
}

/** `unknownFunding` is given while nobody knows whether the money has reached the vault. */
async function activate(run: Run, draw: PendingDraw, unknownFunding: Error | undefined) {
  const { creator, userId } = run;
  const { groupId, rewardAmounts } = draw;
  run.step = "activateGroup";
  checkUser(run);
  try {
    const options = { silent: unknownFunding !== undefined };
    await timed("Activation", () => creator.activateGroup(groupId, rewardAmounts, options));
    return draw;
  } catch (error) {
    if (unknownFunding) throw unknownFunding;
    if (!isRefused(error)) throw error;
    if (!draw.wasRefused) {
      await pendingDraws.write(userId, { ...draw, wasRefused: true });
      throw error;
    }
    // A second refusal is final. Cancelling the draft makes the backend return the money.
    if ((await readStatus(groupId)) !== "DRAFT") throw error;
    await creator.cancelDraftGroup(groupId);
    await forgetPendingDraw(userId, groupId);
    throw new Error(i18n.t("createLuckyDraw.errors.draftCancelled"), { cause: error });
  }
}

async function timed<Result>(name: string, work: () => Promise<Result>) {
  const start = Date.now();
  log.info(`${name} started`);
  const result = await work();
  log.info(`${name} finished`, { durationMs: Date.now() - start, result });
  return result;
}

const recordEvent = ({ event, userId }: Run, outcome: { result: string; msg?: string }) =>
  analyticsService.logCustomEvent("lucky_draw_created", { ...outcome, ...event, user_id: userId });

async function reportFailure(run: Run, error: unknown) {
  const { step } = run;
  const message = errorMessage(error, "Unknown error");
  const prefix = step === "validation" ? "Validation Error" : `Error at step '${step}'`;
  await recordEvent(run, { result: "failed", msg: `${prefix}: ${message}` });
  log.error("Failed to create lucky draw", error, { step, groupId: run.event["lucky_draw_id"] });

  if (step === "validation") {
    toast.error(i18n.t("createLuckyDraw.errors.cannotCreate"), message);
  } else if (error instanceof OutcomeUnknown) {
    systemAlert(i18n.t("friends.luckyDraw"), message);
  } else if (error instanceof UnconfirmedRequest && step === "activateGroup") {
    systemAlert(i18n.t("common.unconfirmedTitle"), i18n.t("common.unconfirmedMessage"));
  } else {
    const failed = i18n.t("createLuckyDraw.errors.failedMessage", {
      step: i18n.t(stepTexts[step]),
    });
    systemAlert(i18n.t("common.error"), `${failed}\n${message}`);
  }
}
