/*
 * Offers routes that check or redeem a campaign's tasks and give entries for them. Each route
 * leads to complete, which looks up the source by type, tests a condition and adds one award to
 * the participant; rewardOf sets the amount from wins, earlier draws or exclusive awards. The
 * award list doubles as the record of what is done, so a repeated call adds nothing. For other
 * services, awardExclusiveEntries stores entries to be redeemed later and recordsOf lists the
 * tasks with one participant's progress.
 */
import type { Person } from "../../people";
import { ok, Refusal, type Call, type Routes, type World } from "../../world";
import captcha from "../captcha";
import activities from "./activities";
import campaigns from "./campaigns";
import {
  awardsOf,
  CAMPAIGN,
  entriesOf,
  sourceOf,
  type Campaign,
  type EntrySource,
  type Participant,
} from "./model";

/**
 * URL paths and the source types they verify. The loop near the end makes a route of each, with
 * hasDone as its condition.
 */
export const verifiedActivities = {
  "vevozavo/card-activate": "VEVOZAVO_CARD_ACTIVATE",
  "vevozavo/spend": "VEVOZAVO_SPEND",
  swap: "SWAP",
  onramper: "ONRAMPER",
  growth: "GROWTH",
};

/**
 * Like the map above, but for redeem routes, whose condition is hasEntries.
 */
const redeemedEntries = {
  prize: "PRIZE",
  "ambassador-daverizuz": "AMBASSADOR_DAVERIZUZ",
  "grand-series": "GRAND_SERIES",
};

/** The Friday draw's tasks. Each gives its entries once per campaign. */
const service = (world: World) => {
  const { all, find, readJoined, statusOf, update, winsOf } = world.use(campaigns);
  /** By the person's id and the exclusive draw's id. */
  const exclusiveAwards = new Map<string, number>();
  // Ids of posts that have earned entries, shared by all campaigns: a post used in one is refused
  // in the next.
  const usedPosts = new Set<string>();

  /**
   * Makes entries that were won in an exclusive draw redeemable. If no campaign names that draw yet,
   * the open ones get the task, as an administrator would have arranged.
   */
  function awardExclusiveEntries(person: Person, ambassadorCampaignId: string, entries: number) {
    // A second call for the same person and draw replaces the number rather than adding to it.
    exclusiveAwards.set(`${person.id} ${ambassadorCampaignId}`, entries);
    const sourceType = "AMBASSADOR_DAVERIZUZ";
    const isNamed = all().some(
      (one) => sourceOf(one, sourceType)?.metadata?.ambassadorCampaignId === ambassadorCampaignId,
    );
    for (const campaign of isNamed ? [] : all()) {
      // Sources are looked up by type alone, so a campaign that already has this task for another
      // draw is left as it is.
      if (statusOf(campaign) !== "ACTIVE" || sourceOf(campaign, sourceType)) continue;
      const source = { sourceType, metadata: { ambassadorCampaignId } };
      update(campaign, { entrySources: [...campaign.entrySourceDefinitions, source] });
    }
  }

  // Unknown campaign ids drop out, because flatMap turns an empty array into nothing. Draws that
  // don't count are still listed, with `included` false, so that the answer can show them.
  const earlierDraws = ({ id }: Person, source: EntrySource) =>
    ((source.metadata?.campaignIds ?? []) as string[])
      .flatMap((campaignId) => find(campaignId) ?? [])
      .map((campaign) => {
        const participant = campaign.participants.get(id);
        return {
          campaignId: campaign.id,
          status: statusOf(campaign),
          entries: participant ? entriesOf(participant) : 0,
          included: Boolean(participant && winsOf(campaign)),
        };
      });

  /** What the source is worth to this person. */
  function rewardOf(person: Person, source: EntrySource): number {
    const { sourceType, metadata, rewardEntries = 0 } = source;
    if (sourceType === "AMBASSADOR_DAVERIZUZ") {
      return exclusiveAwards.get(`${person.id} ${metadata?.ambassadorCampaignId}`) ?? 0;
    }
    if (sourceType === "GRAND_SERIES") {
      // Only draws that are over and that the person joined count. With 170 entries in one, 45 in
      // another and 80 in a campaign not yet drawn, the sum is 215.
      const included = earlierDraws(person, source).filter((draw) => draw.included);
      return included.reduce((sum, { entries }) => sum + entries, 0);
    }
    if (sourceType === "PRIZE") {
      const earlier = find(metadata?.campaignId);
      const win = earlier && winsOf(earlier)?.find((one) => one.person.id === person.id);
      // An unclaimed win is worth 0, and so is a claimed one whose tier awards no entries. A
      // claimed tier with an entriesAward of 50 gives 50.
      return (win?.claimedAt && win.tier.entriesAward) ?? 0;
    }
    return rewardEntries;
  }

  // The source is spread first, so that the worth computed for this person replaces the
  // definition's rewardEntries.
  const recordsOf = (campaign: Campaign, participant: Participant) =>
    campaign.entrySourceDefinitions.map((source) => {
      const completionCount = awardsOf(participant, source.sourceType).length;
      return {
        ...source,
        metadata: source.metadata ?? null,
        rewardEntries: rewardOf(participant.person, source),
        completed: completionCount > 0,
        completionCount,
        role: "PARTICIPANT",
      };
    });

  type Condition = (task: {
    campaign: Campaign;
    participant: Participant;
    source: EntrySource;
  }) => boolean;

  // Runs without an await from the look at the awards to the push, so two requests can't both find
  // the task undone.
  function complete(call: Call, sourceType: string, isMet: Condition) {
    const { person, campaign, participant } = readJoined(call);
    const source = sourceOf(campaign, sourceType);
    if (!source) throw new Refusal(400, "This campaign has no such task");
    const wasDone = awardsOf(participant, sourceType).length > 0;
    // isMet must not run for a finished task: verifyPost's condition marks posts as used and
    // throws on a used one, which would turn a harmless repeat into a 409.
    const isNew = !wasDone && isMet({ campaign, participant, source });
    const entries = isNew ? rewardOf(person, source) : 0;
    // Pushed before entriesOf is read below, so totalEntries includes the new award.
    if (isNew) participant.awards.push({ sourceType, entries, time: world.clock.now() });
    return {
      campaignId: campaign.id,
      userId: person.id,
      verified: wasDone || isNew,
      status: isNew ? "AWARDED" : wasDone ? "ALREADY_CLAIMED" : "NOT_ELIGIBLE",
      awardedEntries: entries,
      totalEntries: entriesOf(participant),
      ...(sourceType === "GRAND_SERIES" && { campaigns: earlierDraws(person, source) }),
    };
  }

  /** Any post passes as a quote, except the campaign's own and one that somebody else has handed in. */
  function verifyPost(call: Call) {
    world.use(captcha).check(call);
    // Posts are compared by the digits after /status/, so two links to one post match even if the
    // rest differs: a link ending in /status/1001?s=20 gives "1001".
    const idOf = (link: unknown) => /\/status\/(\d+)/i.exec(String(link))?.[1];
    const postId = idOf(call.body?.tweetUrl);
    if (!postId) throw new Refusal(400, "tweetUrl must be a link to a post");
    return complete(call, "RETWEET", ({ source }) => {
      if (usedPosts.has(postId)) throw new Refusal(409, "This post has already been used");
      if (postId === idOf(source.metadata?.tweetUrl)) return false;
      // Marked only when the post is accepted. The campaign's own post returns false above and
      // ends as NOT_ELIGIBLE without being used up.
      usedPosts.add(postId);
      return true;
    });
  }

  const hasDone: Condition = ({ campaign, participant, source }) =>
    world.use(activities).hasDone(participant.person, campaign, source);
  // Demanding more than 0 keeps an empty award from being recorded, which would count as done and
  // block a later redemption.
  const hasEntries: Condition = ({ participant, source }) =>
    rewardOf(participant.person, source) > 0;

  const routes: Routes = {
    [`POST ${CAMPAIGN}/retweet/verify-by-tweet`]: (call) => ok(verifyPost(call)),
    [`POST ${CAMPAIGN}/retweet/verify`]: (call) => {
      world.use(captcha).check(call);
      return ok(complete(call, "RETWEET", hasDone));
    },
  };
  for (const [path, type] of Object.entries(verifiedActivities)) {
    routes[`POST ${CAMPAIGN}/${path}/verify`] = (call) => ok(complete(call, type, hasDone));
  }
  for (const [path, type] of Object.entries(redeemedEntries)) {
    routes[`POST ${CAMPAIGN}/entries/${path}/redeem`] = (call) =>
      ok(complete(call, type, hasEntries));
  }

  return { awardExclusiveEntries, recordsOf, routes };
};

export default service;
