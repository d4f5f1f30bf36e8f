import { day } from "../clock";
import type { Person } from "../people";
import { ok, Refusal, type Call, type World } from "../world";
import points from "./points";
import { signedIn } from "./session";

interface Campaign {
  id: string;
  name: string;
  description: string;
  type: string;
  status: "ACTIVE" | "ENDED";
  basePoint: number;
  /** Per person; -1 means unlimited. */
  maxCompletions: number;
  uplineBonus: boolean;
  uplineLevel1BonusPoint?: number;
  uplineLevel2BonusPoint?: number;
}

const friendsCampaign = "invite-rush-referral-qualified-campaign";

const campaign = (
  id: string,
  type: string,
  basePoint: number,
  name: string,
  description: string,
  more: Partial<Campaign> = {},
): Campaign => ({
  id,
  name,
  description,
  type,
  status: "ACTIVE",
  basePoint,
  maxCompletions: 1,
  uplineBonus: false,
  ...more,
});

/** A vault opens once so many friends have qualified. */
const vaults = [
  { milestone: 3, basePoint: 1500 },
  { milestone: 7, basePoint: 3500 },
  { milestone: 15, basePoint: 8000 },
  { milestone: 30, basePoint: 20000 },
].map(({ milestone, basePoint }, index) => ({
  milestone,
  campaign: campaign(
    `invite-rush-referral-qualified-level-${index + 1}-repeat-${milestone}-times-campaign`,
    "REFERRER_SIGNUP_MILESTONE",
    basePoint,
    `Vault ${index + 1}`,
    `Opens once ${milestone} of your friends have finished a task`,
  ),
}));

const campaigns: Campaign[] = [
  campaign(
    "daily-checkin-campaign",
    "DAILY_CHECKIN",
    10,
    "Daily check-in",
    "Open the app every day",
    { maxCompletions: -1 },
  ),
  campaign(
    "download-mobile-app-campaign",
    "DOWNLOAD_MOBILE_APP",
    100,
    "Get the app",
    "Sign in on your phone",
  ),
  campaign(
    "setup-profile-campaign",
    "SETUP_HANDLE_OR_AVATAR",
    50,
    "Make it yours",
    "Choose a username or a picture",
  ),
  campaign(
    "allow-push-notification-campaign",
    "ALLOW_PUSH_NOTIFICATION",
    50,
    "Turn on notifications",
    "Know at once when money arrives",
  ),
  campaign(
    "follow-x-campaign",
    "FOLLOW_X",
    100,
    "Follow us on X",
    "Hear about draws before they begin",
  ),
  campaign(
    "join-telegram-group-campaign",
    "JOIN_TELEGRAM_GROUP",
    100,
    "Join the Telegram group",
    "Meet the people who use Zorvi",
  ),
  campaign(
    "link-social-account-campaign",
    "LINK_SOCIAL_ACCOUNT",
    50,
    "Link an account",
    "Let friends find you by your social accounts",
  ),
  campaign(
    friendsCampaign,
    "REFERRED_MILESTONE",
    0,
    "Invite Rush: Referral Milestone",
    "Counts the friends who have finished a task",
    { maxCompletions: -1 },
  ),
  ...vaults.map((vault) => vault.campaign),
  campaign("launch-week-campaign", "POST_TWEET", 200, "Launch week", "Post about the launch", {
    status: "ENDED",
  }),
];

/** The campaigns that earn points, and each person's completions. */
const service = (world: World) => {
  const completions: { person: string; campaign: string; time: number }[] = [];
  const of = ({ id }: Person, campaignId: string) =>
    completions.filter((one) => one.person === id && one.campaign === campaignId);

  function find(id: unknown): Campaign {
    const found = campaigns.find((one) => one.id === id);
    if (!found) throw new Refusal(404, "Campaign not found");
    return found;
  }

  /** Why the person can't complete a campaign now. */
  function refusal(person: Person, { id, type, status, maxCompletions }: Campaign) {
    const done = of(person, id);
    if (status !== "ACTIVE") return "The campaign has ended";
    if (maxCompletions !== -1 && done.length >= maxCompletions) return "Already completed";
    if (id === friendsCampaign) return "Your friends complete this one";
    const today = Math.floor(world.clock.now() / day);
    if (type === "DAILY_CHECKIN" && done.some(({ time }) => Math.floor(time / day) === today)) {
      return "Already checked in today";
    }
    const { milestone = 0 } = vaults.find((vault) => vault.campaign.id === id) ?? {};
    const friends = of(person, friendsCampaign).length;
    return friends < milestone ? `${milestone - friends} more friends to go` : undefined;
  }

  function statusOf(person: Person, campaignId: unknown) {
    const found = find(campaignId);
    const errorMessage = refusal(person, found);
    const hasCompletedCount = of(person, found.id).length;
    const full = found.maxCompletions !== -1 && hasCompletedCount >= found.maxCompletions;
    return {
      status: full ? "MAX_REACHED" : errorMessage ? "NOT_ELIGIBLE" : "ELIGIBLE",
      canComplete: !errorMessage,
      errorMessage,
      hasCompletedCount,
    };
  }

  /** Records a completion and awards its points, without checking eligibility. */
  function record(person: Person, campaignId: string) {
    const { id, name, basePoint } = find(campaignId);
    completions.push({ person: person.id, campaign: id, time: world.clock.now() });
    world.use(points).award(person, basePoint, name);
    world.events.emit("campaignCompleted", { person, campaignId: id });
  }

  const ofCaller = (call: Call, { userId, campaignId }: any = {}) => {
    const person = signedIn(world, call);
    if (userId !== person.id) throw new Refusal(403, "Not your campaign status");
    return statusOf(person, campaignId);
  };

  return {
    vaults,
    friendsCampaign,
    record,
    statusOf,
    routes: {
      "GET /backend/v1/points/campaigns": (call: Call) => (signedIn(world, call), ok(campaigns)),
      "GET /backend/v1/points/campaigns/active": (call: Call) => {
        signedIn(world, call);
        return ok(campaigns.filter(({ status }) => status === "ACTIVE"));
      },
      "GET /backend/v1/points/campaigns/type/:type": (call: Call) => {
        signedIn(world, call);
        return ok(campaigns.filter(({ type }) => type === call.params["type"]));
      },
      "POST /backend/v1/points/campaigns/:campaignId/complete": (call: Call) => {
        const person = signedIn(world, call);
        const found = find(call.params["campaignId"]);
        const errorMessage = refusal(person, found);
        if (errorMessage) return ok({ success: false, totalPointsAwarded: 0, errorMessage });
        record(person, found.id);
        return ok({ success: true, totalPointsAwarded: found.basePoint });
      },
      // This one answers without the envelope.
      "POST /backend/v1/points/campaigns/user-campaign-status": (call: Call) =>
        ofCaller(call, call.body),
      "POST /backend/v1/points/campaigns/batch-user-campaign-status": (call: Call) => {
        if (!Array.isArray(call.body?.campaigns))
          throw new Refusal(400, "campaigns must be a list");
        return ok({ results: call.body.campaigns.map((one: unknown) => ofCaller(call, one)) });
      },
    },
  };
};

export default service;
