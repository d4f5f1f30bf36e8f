import type { Person } from "../people";
import { ok, Refusal, type Call, type World } from "../world";
import campaignsService from "./campaigns";
import { signedIn } from "./session";

const icons: Record<string, string> = {
  "task-notifications": "bell",
  "task-profile": "person",
  "task-telegram": "chat",
  "task-first-friends": "heart",
  "task-vaults": "vault",
};

/** The icon lies on the host that the caller reached, which differs for a phone on the network. */
const withIcon = <Task extends { id: string }>(task: Task, { headers }: Call) => ({
  ...task,
  media: { icon: `http://${headers["host"]}/pictures/task/${icons[task.id] ?? "star"}.svg` },
});

/** The task list, as the content team would configure it. */
const service = (world: World) => {
  const { vaults, friendsCampaign, statusOf } = world.use(campaignsService);

  const vaultMission = {
    type: "group",
    data: {
      id: "rush-referral-group",
      parentTask: {
        id: "rush-referral-group",
        campaignId: friendsCampaign,
        title: "Invite Rush",
        description: "Invite friends and open four vaults full of points",
      },
      list: vaults.map(({ milestone, campaign: { id, name, description, basePoint } }, order) => ({
        id: `vault-${order + 1}`,
        campaignId: id,
        title: name,
        description,
        reward: { points: basePoint },
        order,
        metadata: { milestone },
      })),
    },
  };

  const followX = {
    id: "task-follow-x",
    campaignId: "follow-x-campaign",
    title: "Follow us on X",
    description: "Hear about draws before they begin",
    reward: { points: 100 },
    action: {
      type: "FUNCTION",
      payload: { functionName: "followTwitter" },
      buttonText: "Follow",
    },
    order: 1,
    section: "carousel",
    metadata: { priority: "high" },
  };

  const list = [
    {
      id: "task-notifications",
      campaignId: "allow-push-notification-campaign",
      title: "Turn on notifications",
      description: "Know at once when money arrives",
      reward: { points: 50 },
      action: {
        type: "FUNCTION",
        payload: { functionName: "enableNotifications" },
        buttonText: "Turn on",
      },
      order: 1,
    },
    {
      id: "task-profile",
      campaignId: "setup-profile-campaign",
      title: "Make it yours",
      description: "Choose a username or a picture",
      reward: { points: 50 },
      action: {
        type: "NAVIGATE",
        payload: { url: "zorvi://profile/edit" },
        buttonText: "Set up",
      },
      order: 2,
    },
    {
      id: "task-telegram",
      campaignId: "join-telegram-group-campaign",
      title: "Join the Telegram group",
      description: "Meet the people who use Zorvi",
      reward: { points: 100 },
      action: {
        type: "EXTERNAL",
        payload: { url: "https://example.com/telegram" },
        buttonText: "Join",
      },
      order: 3,
    },
    {
      id: "task-first-friends",
      campaignId: friendsCampaign,
      title: "Bring three friends",
      description: "They count once they have finished a task",
      reward: { points: 0 },
      action: { type: "NAVIGATE", payload: { url: "/referral" }, buttonText: "Invite" },
      order: 4,
    },
    {
      id: "task-vaults",
      campaignId: vaults.at(-1)!.campaign.id,
      title: "Open the vaults",
      description: "Four of them, and each holds more than the one before",
      reward: { points: vaults.reduce((sum, { campaign }) => sum + campaign.basePoint, 0) },
      action: { type: "NAVIGATE", payload: { url: "/rewards/vault" }, buttonText: "Open" },
      order: 5,
    },
  ];

  /** An unlimited campaign is never completed, so the task list reports the progress itself. */
  const firstFriends = (person: Person) => {
    const friends = Math.min(statusOf(person, friendsCampaign).hasCompletedCount, 3);
    return { isCompleted: friends === 3, progress: Math.floor((friends * 100) / 3) };
  };

  const platformOf = ({ query }: Call) => {
    const platform = query.get("platform") ?? "";
    if (!["APP", "WEB"].includes(platform)) throw new Refusal(400, "platform must be APP or WEB");
    return platform;
  };

  return {
    routes: {
      "GET /backend/v1/bff/activities": (call: Call) => {
        const person = signedIn(world, call);
        platformOf(call);
        return ok({
          carousel: [vaultMission, followX],
          list: list
            .map((task) => withIcon(task, call))
            .map((task) =>
              task.campaignId === friendsCampaign
                ? { ...task, metadata: { completion: firstFriends(person) } }
                : task,
            ),
        });
      },
      "GET /backend/v1/cms/activities": (call: Call) => {
        signedIn(world, call);
        return ok({ platform: platformOf(call), carousel: [vaultMission, followX], list });
      },
    },
  };
};

export default service;
