import type { RushGameConfig } from "./config";

export interface RushStageStatus {
  stageIndex: number;
  campaignId: string;
  isCompleted: boolean;
  isUnlocked: boolean;
  /** In percent. */
  progress: number;
  /** The user's qualified referrals, capped at `targetCount`. */
  completedCount: number;
  targetCount: number;
}

export interface RushGameProgress {
  /** The first stage that is not completed, or the last one when all are. */
  currentStageIndex: number;
  /** Both are the number of the user's qualified referrals. */
  totalProgress: number;
  completedCount: number;
  currentStageProgress: number;
  unlockedStages: number[];
  stageStatuses: RushStageStatus[];
  config: RushGameConfig;
}

/** The percentage of the way from the previous milestone to this stage's. */
function percentOfStage(milestones: number[], index: number, count: number) {
  const previous = milestones[index - 1] ?? 0;
  const span = (milestones[index] ?? 0) - previous;
  if (span <= 0) return 0;
  return Math.min(100, Math.floor((Math.max(0, count - previous) * 100) / span));
}

/** `count` is the number of qualified referrals; `isOpened` takes a stage's campaign id. */
export function computeProgress(
  config: RushGameConfig,
  count: number,
  isOpened: (campaignId: string) => boolean,
): RushGameProgress {
  const { milestones, stageCampaignIds } = config;
  const firstClosed = stageCampaignIds.findIndex((id) => !isOpened(id));
  const current = firstClosed >= 0 ? firstClosed : Math.max(0, stageCampaignIds.length - 1);
  const currentStageProgress = percentOfStage(milestones, current, count);

  const stageStatuses = stageCampaignIds.map((campaignId, stageIndex) => {
    const targetCount = milestones[stageIndex] ?? 0;
    const isCompleted = isOpened(campaignId);
    return {
      stageIndex,
      campaignId,
      isCompleted,
      isUnlocked: count >= targetCount,
      progress: isCompleted ? 100 : stageIndex === current ? currentStageProgress : 0,
      completedCount: Math.min(count, targetCount),
      targetCount,
    };
  });

  return {
    currentStageIndex: current,
    totalProgress: count,
    completedCount: count,
    currentStageProgress,
    unlockedStages: stageStatuses.filter((one) => one.isUnlocked).map((one) => one.stageIndex),
    stageStatuses,
    config,
  };
}

/** The progress after one more vault was opened. */
export const withOpened = (progress: RushGameProgress, campaignId: string) =>
  computeProgress(
    progress.config,
    progress.completedCount,
    (id) =>
      id === campaignId ||
      progress.stageStatuses.some((stage) => stage.campaignId === id && stage.isCompleted),
  );

/** Where a stage's node stands on the milestone bar, in percent of the bar's width. */
export const nodePosition = (index: number, stages: number) => ((index + 1) / stages) * 100;

/** The current stage's progress fills the whole rest of the bar, up to the gift at its end. */
export function barFill(stages: number, currentStageIndex: number, currentProgress: number) {
  if (stages === 0) return 0;
  const start = nodePosition(currentStageIndex - 1, stages);
  return start + (currentProgress / 100) * (100 - start);
}
