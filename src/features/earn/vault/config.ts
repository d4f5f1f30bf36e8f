import type { ActivityGroup, ActivityItem, TaskPageConfig } from "@/core/tasks/campaigns";
import { centsToDollars } from "@/i18n/money";
import { REFERRAL_CAMPAIGN_ID } from "../campaigns";

type Media = NonNullable<ActivityItem["media"]>;

export interface RushGameStage {
  id: string;
  /** Completing this campaign opens the vault and awards its points. */
  campaignId: string;
  title: string;
  description: string;
  /** The number of qualified referrals that unlocks the vault. */
  milestone: number;
  /** `usd` is for display only: a point is worth one cent. */
  reward: { points: number; usd: number };
  media: Media;
  order: number;
}

/** The mission's ladder of vaults. */
export interface RushGameConfig {
  parentTask: {
    id: string;
    campaignId: string;
    title: string;
    description: string;
    media?: Media | undefined;
  };
  stages: RushGameStage[];
  milestones: number[];
  stageCampaignIds: string[];
}

const groupId = "rush-referral-group";
const title = "Invite Rush: Referral Milestone";
const fallbackMilestones = [3, 7, 15, 30];

export const fallbackConfig: RushGameConfig = {
  parentTask: {
    id: groupId,
    campaignId: REFERRAL_CAMPAIGN_ID,
    title,
    description: "Milestone campaign for invitees completing any task in the Invite Rush program",
  },
  stages: [],
  milestones: fallbackMilestones,
  stageCampaignIds: fallbackMilestones.map(
    (count, index) =>
      `invite-rush-referral-qualified-level-${index + 1}-repeat-${count}-times-campaign`,
  ),
};

const isRushGroup = (item: ActivityItem | ActivityGroup): item is ActivityGroup =>
  "type" in item && item.type === "group" && item.data?.id === groupId;

function toStage(item: ActivityItem): RushGameStage {
  const points = item.reward?.points ?? 0;
  return {
    id: item.id,
    campaignId: item.campaignId,
    title: item.title,
    description: item.description,
    milestone: item.metadata?.milestone ?? 0,
    reward: { points, usd: centsToDollars(points) },
    media: item.media ?? {},
    order: item.order ?? 0,
  };
}

export function selectRushGameConfig(page: TaskPageConfig): RushGameConfig | null {
  try {
    const group = page.carousel.find(isRushGroup)?.data;
    if (!group) return null;
    // One stage without a campaign would hide the whole ladder.
    const stages = (group.list ?? [])
      .filter((stage) => stage?.campaignId)
      .map(toStage)
      .sort((a, b) => a.order - b.order);
    const parent = group.parentTask;
    return {
      parentTask: {
        id: parent?.id || groupId,
        campaignId: parent?.campaignId || REFERRAL_CAMPAIGN_ID,
        title: parent?.title || title,
        description: parent?.description || "",
        media: parent?.media,
      },
      stages,
      milestones: stages.map(({ milestone }) => milestone),
      stageCampaignIds: stages.map(({ campaignId }) => campaignId),
    };
  } catch (error) {
    console.error("Failed to select rush game config:", error);
    return null;
  }
}
