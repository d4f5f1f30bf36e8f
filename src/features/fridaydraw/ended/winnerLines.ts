interface Winner {
  claimedAt?: string | null;
}

interface TierOfWinners {
  prizeTierId: string;
  prizeTier: { rewardAssetType: string };
  items: Winner[];
}

export const claimedOf = <Item extends Winner>({ items }: { items: Item[] }) =>
  items.filter(({ claimedAt }) => claimedAt);

/** A tier's heading, or one of its winners. */
export interface WinnerLine<Group extends TierOfWinners> {
  id: string;
  group: Group;
  winner?: Group["items"][number];
}

/** All tiers as one flat list. Only tokens list their winners, and those who have claimed come first. */
export const winnerLinesOf = <Group extends TierOfWinners>(groups: Group[]) =>
  groups.flatMap((group): WinnerLine<Group>[] => {
    const { prizeTierId: id, prizeTier, items } = group;
    const heading = { id, group };
    if (prizeTier.rewardAssetType !== "TOKEN") return [heading];
    const winners = [...claimedOf(group), ...items.filter(({ claimedAt }) => !claimedAt)];
    return [heading, ...winners.map((winner, place) => ({ id: `${id} ${place}`, group, winner }))];
  });
