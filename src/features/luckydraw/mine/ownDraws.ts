import { instantOf } from "../drawStatus";
import type { MyDrawsFilter } from "../lists/filters";
import type { LuckyDrawGroup } from "../model";

export interface OwnDrawsView {
  /** Both types are listed without it. */
  drawType?: "instant" | "scheduled" | undefined;
  filter: MyDrawsFilter;
}

const sortTimeOf = ({ startTime, createdAt }: LuckyDrawGroup) =>
  instantOf(startTime ?? createdAt) || 0;

/** The latest first, and under "all" the active ones before the rest. Drafts never show. */
export function arrangeOwnDraws(groups: LuckyDrawGroup[], { drawType, filter }: OwnDrawsView) {
  const rankOf = ({ status }: LuckyDrawGroup) => (filter === "all" && status === "ACTIVE" ? 0 : 1);
  return groups
    .filter(({ type }) => !drawType || (type ?? "INSTANT") === drawType.toUpperCase())
    .filter(({ status }) => status !== "DRAFT")
    .sort((a, b) => rankOf(a) - rankOf(b) || sortTimeOf(b) - sortTimeOf(a));
}
