import type { ExclusiveCampaign, ExclusiveEntrySource, ExclusiveUserState } from "../model";

export interface EntryItem extends ExclusiveEntrySource {
  completed: boolean;
  locked: boolean;
}

const ACTIVATION = "VEVOZAVO_CARD_ACTIVATE";
const FIRST_SPEND = "VEVOZAVO_FIRST_SPEND";

const defaultSources: ExclusiveEntrySource[] = [
  { sourceType: ACTIVATION, rewardEntries: 0, metadata: null },
  { sourceType: FIRST_SPEND, rewardEntries: 0, metadata: null },
];

export function getSourceDisplayOrder(sourceType: string) {
  if (sourceType === ACTIVATION) return 0;
  return sourceType === FIRST_SPEND ? 1 : 99;
}

export function isSourceCompleted(state: ExclusiveUserState, sourceType: string) {
  if (sourceType === ACTIVATION) return !!state.activatedCardEntryAt;
  return sourceType === FIRST_SPEND && !!state.firstSpendEntryAt;
}

/** The campaign's tasks in display order. Spending stays locked until the card is activated. */
export function entryItemsOf(
  { entrySourceDefinitions: given }: Partial<Pick<ExclusiveCampaign, "entrySourceDefinitions">>,
  state?: ExclusiveUserState | null,
): EntryItem[] {
  const sources = given?.length ? given : defaultSources;
  const isDone = ({ sourceType }: ExclusiveEntrySource) =>
    !!state && isSourceCompleted(state, sourceType);
  const isActivated = sources.some((source) => source.sourceType === ACTIVATION && isDone(source));
  return sources
    .map((source) => ({
      ...source,
      completed: isDone(source),
      locked: source.sourceType === FIRST_SPEND && !isDone(source) && !isActivated,
    }))
    .sort((a, b) => getSourceDisplayOrder(a.sourceType) - getSourceDisplayOrder(b.sourceType));
}
