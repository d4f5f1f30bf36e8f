import type { LuckyDrawGroupStatus } from "../model";

/** What is known of a draw whose vault this phone was to fund. */
export interface DrawFacts {
  /**
   * "none" if it is certain that no money has moved. A payment without an answer is "open" until it certainly
   * can't land any more. Then it is "lost", and only the backend knows whether it had landed before.
   */
  funding: "none" | "open" | "lost" | "landed";
  /** Undefined if the backend wasn't asked or doesn't know the draw. */
  status?: LuckyDrawGroupStatus | undefined;
  /** Whether it is too late to take part. */
  isOver?: boolean;
  /** Whether the next draw waits for this one, and a payment on its chain can be voided. */
  canVoid?: boolean;
  /**
   * How the activation has just failed. "refused" counts only when the backend has had the time to see the
   * money, and `status` was read after it.
   */
  activation?: "notFound" | "refused" | "unclear";
}

/** An old reply may not know the draw yet. */
export const mayBeDraft = ({ status }: Pick<DrawFacts, "status">) => !status || status === "DRAFT";

/**
 * What becomes of the draw. The first rule that fits counts. "wait" keeps the draw's record on this phone for the
 * next attempt, and "forget" deletes it.
 */
export function nextAction(
  facts: DrawFacts,
): "live" | "void" | "activate" | "wait" | "cancel" | "forget" {
  const { funding, status, isOver, canVoid, activation } = facts;

  // If the backend names it again after all, it is cancelled like any other draft, and the money comes back.
  if (activation === "notFound") return "forget";
  // The backend returns what the vault holds. A draw that went live meanwhile must not be cancelled.
  if (activation === "refused" && status === "DRAFT") return "cancel";
  if (activation) return "wait";

  if (status === "ACTIVE") return "live";
  if (funding === "none" || !mayBeDraft(facts)) return "forget";
  // A payment that never reached the bundler would hold up the next draw for a day.
  if (canVoid && funding === "open") return "void";
  if (isOver && funding === "landed" && status === "DRAFT") return "cancel";
  // Also while nobody knows whether the money has arrived: only the activation sees the present.
  return "activate";
}
