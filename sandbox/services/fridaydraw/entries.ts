import { ok, Refusal, type Call, type World } from "../../world";
import captcha from "../captcha";
import points from "../points";
import campaigns from "./campaigns";
import invites from "./invites";
import { awardsOf, CAMPAIGN, enrol, entriesOf, iso, oddsOf, sourceOf } from "./model";
import tasks from "./tasks";

/** Joining, checking in, and what a participant has collected. */
const service = (world: World) => {
  const { read, readJoined, assertOpen } = world.use(campaigns);

  function readOwn(call: Call) {
    const { campaign, participant } = read(call);
    if (!participant) throw new Refusal(404, "Participation not found");
    return { campaign, participant };
  }

  function join(call: Call) {
    const { person, campaign, participant: existing } = read(call);
    world.use(captcha).check(call);
    assertOpen(campaign);
    if (existing) throw new Refusal(409, "You have already joined this campaign");
    const minimum = campaign.configJson.minJoinPoints ?? 0;
    if (world.use(points).availableOf(person) < minimum) {
      throw new Refusal(400, `You need at least ${minimum} points to join`);
    }
    const participant = enrol(campaign, person, world.clock.now());
    world.use(invites).rewardInvitee(campaign, person);
    const totalEntries = entriesOf(participant);
    return {
      campaignId: campaign.id,
      userId: person.id,
      awardedEntries: totalEntries,
      totalEntries,
    };
  }

  function checkIn(call: Call) {
    const { person, campaign, participant } = readJoined(call);
    const source = sourceOf(campaign, "DAILY_CHECKIN");
    if (!source) throw new Refusal(400, "This campaign has no daily check-in");
    const time = world.clock.now();
    const dayOf = new Intl.DateTimeFormat("en-US", { timeZone: campaign.timezone }).format;
    const earlier = awardsOf(participant, "DAILY_CHECKIN");
    if (earlier.some((checkin) => dayOf(checkin.time) === dayOf(time))) {
      throw new Refusal(409, "You have already checked in today");
    }
    const schedule: number[] = source.metadata?.rewardEntriesByDay ?? [];
    const entries = schedule[earlier.length] ?? schedule.at(-1) ?? (source.rewardEntries || 1);
    participant.awards.push({ sourceType: "DAILY_CHECKIN", entries, time });
    return {
      campaignId: campaign.id,
      userId: person.id,
      awardedEntries: entries,
      totalEntries: entriesOf(participant),
      lastCheckinAt: iso(time),
    };
  }

  return {
    routes: {
      [`POST ${CAMPAIGN}/join`]: (call: Call) => ok(join(call)),
      [`POST ${CAMPAIGN}/checkin`]: (call: Call) => ok(checkIn(call)),
      [`GET ${CAMPAIGN}/me`]: (call: Call) => {
        const { campaign, participant } = readOwn(call);
        const checkins = awardsOf(participant, "DAILY_CHECKIN");
        const last = checkins.at(-1);
        return ok({
          totalEntries: entriesOf(participant),
          checkinCount: checkins.length,
          joinedAt: iso(participant.joinedAt),
          lastCheckinAt: last ? iso(last.time) : null,
          inviteCode: participant.inviteCode,
          tasks: world.use(tasks).recordsOf(campaign, participant),
        });
      },
      [`GET ${CAMPAIGN}/me/odds`]: (call: Call) => {
        const { campaign, participant } = readOwn(call);
        return ok(
          campaign.prizeTiers.map((tier) => ({
            prizeTierId: tier.id,
            probability: oddsOf(campaign, participant, tier),
          })),
        );
      },
      [`GET ${CAMPAIGN}/invite-code`]: (call: Call) =>
        ok({ code: readOwn(call).participant.inviteCode }),
    },
  };
};

export default service;
