import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import captcha from "../captcha";
import { signedIn } from "../session";
import campaigns from "./campaigns";
import { CAMPAIGN, iso, sourceOf, type Assist, type Campaign } from "./model";

const nameOf = ({ firstName, lastName }: Person) => `${firstName} ${lastName}`.trim();

/** Invitations to the Friday draw. Only a new account can help a friend, and only once. */
const service = (world: World) => {
  const { all, read, assertOpen } = world.use(campaigns);
  const newcomers = new Set<string>();
  const countAsNew = ({ id }: Person) => void newcomers.add(id);
  world.events.on("signedUp", ({ person }) => countAsNew(person));

  const assistBy = ({ id }: Person, { assists }: Campaign) =>
    assists.find(({ invitee }) => invitee.id === id);
  const hasHelped = (person: Person) => all().some((campaign) => assistBy(person, campaign));
  const ownerOf = (code: unknown, { participants }: Campaign) =>
    [...participants.values()].find(({ inviteCode }) => inviteCode === code);
  const inviteeEntriesOf = (campaign: Campaign): number =>
    sourceOf(campaign, "INVITE")?.metadata?.potentialEntiresForInvitee ?? 0;

  /** The helper's own entries are due once they have both helped and joined. */
  function rewardInvitee(campaign: Campaign, person: Person) {
    if (!assistBy(person, campaign)) return;
    const award = { sourceType: "ASSIST", entries: inviteeEntriesOf(campaign) };
    campaign.participants.get(person.id)?.awards.push({ ...award, time: world.clock.now() });
  }

  function assist(call: Call) {
    const { person, campaign } = read(call);
    world.use(captcha).check(call);
    assertOpen(campaign);
    const inviter = ownerOf(call.body?.inviteCode, campaign);
    if (!inviter) throw new Refusal(404, "Invalid invite code");
    if (inviter.person.id === person.id) throw new Refusal(400, "You can't help yourself");
    if (hasHelped(person)) throw new Refusal(409, "You have already helped a friend");
    if (!newcomers.has(person.id)) throw new Refusal(400, "Only new accounts can help a friend");

    const { rewardEntries = 0, metadata } = sourceOf(campaign, "INVITE") ?? {};
    const limit: number = metadata?.maxRewardableCount ?? Infinity;
    const count = campaign.assists.filter((earlier) => earlier.inviter === inviter).length + 1;
    const bonus: number = count === limit ? (metadata?.extraEntiresWhenReachMax ?? 0) : 0;
    const entries = count > limit ? 0 : rewardEntries + bonus;
    const time = world.clock.now();
    campaign.assists.push({ inviter, invitee: person, time, inviterEntries: entries });
    inviter.awards.push({ sourceType: "INVITE", entries, time });
    rewardInvitee(campaign, person);
    if (world.people.includes(inviter.person)) {
      const invitation = { person, inviter: inviter.person, source: "FRIDAY_DRAW" } as const;
      world.events.emit("invitationAccepted", invitation);
    }
    return {
      campaignId: campaign.id,
      inviterId: inviter.person.id,
      inviteeId: person.id,
      awardedEntries: entries,
      reachedRewardLimit: count >= limit,
    };
  }

  function recordOf(campaign: Campaign, { inviter, invitee, time, inviterEntries }: Assist) {
    const hasJoined = campaign.participants.has(invitee.id);
    const { id, username, avatarUrl } = inviter.person;
    return {
      campaignId: campaign.id,
      inviterId: id,
      inviteeId: invitee.id,
      assistedAt: iso(time),
      rewardedAt: inviterEntries > 0 ? iso(time) : null,
      inviterEntriesAwarded: inviterEntries,
      inviteeEntriesAwarded: hasJoined ? inviteeEntriesOf(campaign) : 0,
      inviteePotentialEntiresForInvitee: inviteeEntriesOf(campaign),
      inviteePotentialEntriesClaimed: hasJoined,
      inviter: { id, username, displayName: nameOf(inviter.person), avatarUrl },
    };
  }

  return {
    countAsNew,
    rewardInvitee,
    routes: {
      "GET /backend/v1/friday-draw/invite/lookup": (call: Call) => {
        signedIn(world, call);
        const code = call.query.get("inviteCode") ?? "";
        if (!/^[\w-]+$/.test(code)) throw new Refusal(400, "Malformed invite code");
        for (const campaign of all()) {
          const inviter = ownerOf(code, campaign);
          if (inviter) return ok({ campaignId: campaign.id, inviterId: inviter.person.id });
        }
        throw new Refusal(404, "Invalid invite code");
      },
      [`POST ${CAMPAIGN}/invite/assist`]: (call: Call) => ok(assist(call)),
      [`GET ${CAMPAIGN}/invite/assist`]: (call: Call) => {
        const { person, campaign } = read(call);
        const own = assistBy(person, campaign);
        return ok({
          canAssistCurrentCampaign: newcomers.has(person.id) && !hasHelped(person),
          hasAssistedInOtherCampaigns: !own && hasHelped(person),
          assists: own ? [recordOf(campaign, own)] : [],
        });
      },
      [`GET ${CAMPAIGN}/invitations/stats`]: (call: Call) => {
        const { person, campaign, participant } = read(call);
        if (!participant) throw new Refusal(404, "Participation not found");
        const received = campaign.assists.filter(({ inviter }) => inviter === participant);
        const pageSize = 20;
        return ok({
          campaignId: campaign.id,
          inviterId: person.id,
          totalInvitations: received.length,
          totalEntriesEarned: received.reduce((sum, one) => sum + one.inviterEntries, 0),
          page: 1,
          pageSize,
          hasMore: received.length > pageSize,
          invitations: received.slice(0, pageSize).map(({ invitee, inviterEntries }) => ({
            inviteeId: invitee.id,
            inviteeUsername: invitee.username,
            inviteeDisplayName: nameOf(invitee),
            inviterEntriesAwarded: inviterEntries,
          })),
        });
      },
    },
  };
};

export default service;
