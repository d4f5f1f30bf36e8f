import type { FridayDrawDrawStatus } from "@/features/fridaydraw/phase";
import type { FridayDrawSlotDisplayStatus } from "@/features/fridaydraw/series/series";

export type CardKind = "grand" | "series";

/** Each is also the key of its label under "fridayDraw.card". */
export type CardAction =
  | "drawNow"
  | "join"
  | "getMoreEntries"
  | "earnNow"
  | "prizeClaimed"
  | "claimed"
  | "noPrize"
  | "claimExpired"
  | "expired"
  | "notParticipated"
  | "comingSoon";

export interface CardFacts {
  displayStatus: FridayDrawSlotDisplayStatus;
  drawStatus: FridayDrawDrawStatus;
  hasJoined: boolean;
  isEnded: boolean;
  isDrawing: boolean;
  isNotWinnerDrawn: boolean;
}

function actionOf(kind: CardKind, expanded: boolean, facts: CardFacts): CardAction | null {
  const { displayStatus, drawStatus, hasJoined, isEnded, isDrawing, isNotWinnerDrawn } = facts;
  const missed = kind === "series" && expanded ? "notParticipated" : null;

  if (drawStatus === "ready") return "drawNow";
  if (isNotWinnerDrawn) return "noPrize";
  if (drawStatus === "claimed") return expanded ? "prizeClaimed" : "claimed";
  // An archived draw's claim has expired for everybody, also for those who never joined.
  if (drawStatus === "expired" && hasJoined) return expanded ? "claimExpired" : "expired";
  if (displayStatus === "coming_soon") return kind === "grand" || expanded ? "comingSoon" : null;
  if (displayStatus !== "active") return hasJoined ? null : missed;
  // After the draw, the result may not be known yet.
  if (isEnded) return hasJoined ? null : missed;
  if (hasJoined) return expanded ? "getMoreEntries" : "earnNow";
  return isDrawing ? null : "join";
}

/** The button of a Friday-draw card, and whether the card opens its draw. */
export function describeCard(kind: CardKind, expanded: boolean, facts: CardFacts) {
  const { displayStatus, drawStatus } = facts;
  const hasOutcome = ["ready", "claimed", "expired"].includes(drawStatus);
  const opensWhenOver = kind === "grand" ? hasOutcome : displayStatus === "expired";
  return {
    action: actionOf(kind, expanded, facts),
    isPressable: displayStatus === "active" || opensWhenOver,
  };
}
