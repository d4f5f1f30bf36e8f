import { sendOnce } from "@/core/api/sendOnce";
import type { FridayDrawParticipation } from "../model";
import type {
  FridayDrawAssistResult,
  FridayDrawCheckinResult,
  FridayDrawRedeemResult,
} from "../replies";
import { fridayDrawService as service } from "../service";

/*
 * Requests whose failure is checked with a read, because the backend may have acted although its
 * reply was lost. Most are checked after a refusal too: the platform may resend a request whose
 * connection broke, and the backend then refuses the second copy.
 */

export interface Request {
  campaignId: string;
}

export interface CaptchaRequest extends Request {
  captchaToken: string;
}

export const join = ({ campaignId, captchaToken }: CaptchaRequest) =>
  sendOnce<Pick<FridayDrawParticipation, "campaignId" | "userId" | "totalEntries">>({
    send: () => service.join(campaignId, captchaToken),
    async check() {
      const participation = await service.getParticipation(campaignId);
      return participation?.joinedAt ? participation : null;
    },
    checkAfterRefusal: true,
  });

/**
 * `before` is the participation that the user saw when pressing the day, and `reward` what the day
 * promised: without a reply, the total may have grown by other entries too.
 */
export const checkin = (
  campaignId: string,
  before: FridayDrawParticipation | null | undefined,
  reward: number,
) =>
  sendOnce<Pick<FridayDrawCheckinResult, "awardedEntries">>({
    send: () => service.checkin(campaignId),
    async check() {
      const after = await service.getParticipation(campaignId);
      if (!before || !after || after.checkinCount <= before.checkinCount) return null;
      return { awardedEntries: reward };
    },
    checkAfterRefusal: true,
  });

interface HelpRequest extends CaptchaRequest {
  inviteCode: string;
  inviterId: string;
}

export async function help({ campaignId, inviteCode, inviterId, captchaToken }: HelpRequest) {
  async function findHelp() {
    const { records } = await service.getAssistRecords(campaignId);
    const record = records.find(
      (one) => one.campaignId === campaignId && one.inviterId === inviterId,
    );
    return record && { awardedEntries: record.inviterEntriesAwarded ?? 0 };
  }
  // A second help for the same friend earns nothing, so its refusal stands.
  const earlierHelp = await findHelp().catch(() => undefined);
  return sendOnce<Pick<FridayDrawAssistResult, "awardedEntries">>({
    send: () => service.helpFriend(campaignId, inviteCode, captchaToken),
    check: async () => (earlierHelp ? null : findHelp()),
    checkAfterRefusal: true,
  });
}

const redeemers = {
  PRIZE: service.redeemPrizeEntries,
  GRAND_SERIES: service.redeemGrandSeriesEntries,
  AMBASSADOR_DAVERIZUZ: service.redeemAmbassadorDaverizuzEntries,
};

export type RedeemedSourceType = keyof typeof redeemers;
export type RedeemOutcome = Pick<FridayDrawRedeemResult, "status" | "awardedEntries">;

export const redeem = (campaignId: string, sourceType: RedeemedSourceType) =>
  sendOnce<RedeemOutcome>({
    send: () => redeemers[sourceType](campaignId),
    async check() {
      const participation = await service.getParticipation(campaignId);
      const task = participation?.tasks.find((one) => one.sourceType === sourceType);
      if (!task?.completed) return null;
      return { status: "AWARDED", awardedEntries: task.rewardEntries ?? 0 };
    },
  });

/** The prize was not claimed in time, so another attempt can't succeed. */
export class ClaimExpired extends Error {
  override name = "ClaimExpired";
}

export async function claim({ campaignId, captchaToken }: CaptchaRequest) {
  const reply = await sendOnce({
    send: () => service.claimReward(campaignId, captchaToken),
    async check() {
      const status = await service.getMyClaimStatus(campaignId);
      // Only winners claim, so "not a winner" is an old reply.
      return ["CAN_CLAIM", "NOT_WINNER"].includes(status.claimStatus) ? null : status;
    },
    checkAfterRefusal: true,
  });
  if (reply.claimStatus === "CAMPAIGN_CLAIM_EXPIRED") throw new ClaimExpired();
  if (["NOT_WINNER", "NOT_WINNER_DRAWN"].includes(reply.claimStatus)) {
    throw new Error(`The prize was not paid: ${reply.claimStatus}`);
  }
  return reply;
}
