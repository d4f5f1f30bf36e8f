import { nextAction, type DrawFacts } from "./nextAction";

const landed = { funding: "landed", status: "DRAFT" } as const;
const open = { funding: "open", status: "DRAFT" } as const;
const lost = { funding: "lost", status: "DRAFT" } as const;

test.each<[string, DrawFacts, ReturnType<typeof nextAction>]>([
  ["is live", { ...landed, status: "ACTIVE" }, "live"],
  [
    "is live, though its payment got no answer",
    { ...open, status: "ACTIVE", canVoid: true },
    "live",
  ],

  ["was never paid", { funding: "none" }, "forget"],
  ["was voided", { ...open, funding: "none" }, "forget"],
  ["was cancelled by another phone", { ...landed, status: "CANCEL" }, "forget"],
  ["has ended", { ...landed, status: "COMPLETED" }, "forget"],
  ["has ended, with an open payment", { ...open, status: "CANCEL", canVoid: true }, "forget"],

  ["holds up the next one", { ...open, canVoid: true }, "void"],
  [
    "holds up the next one, and an old reply doesn't know it",
    { funding: "open", canVoid: true },
    "void",
  ],

  ["is paid", landed, "activate"],
  ["is paid while another one waits", { ...landed, canVoid: true }, "activate"],
  ["is paid, and an old reply doesn't know it", { funding: "landed" }, "activate"],
  ["may be paid", open, "activate"],
  ["may be paid, but too late to take part", { ...open, isOver: true }, "activate"],
  ["may have been paid days ago", lost, "activate"],

  ["is paid too late to take part", { ...landed, isOver: true }, "cancel"],
  [
    "is paid too late to take part, and may be live already",
    { funding: "landed", isOver: true },
    "activate",
  ],
  ["is paid, but refused", { ...landed, activation: "refused" }, "cancel"],
  ["was perhaps paid days ago, but is refused", { ...lost, activation: "refused" }, "cancel"],

  ["was refused, but went live", { ...landed, status: "ACTIVE", activation: "refused" }, "wait"],
  [
    "was refused, and a reply doesn't know it",
    { funding: "landed", activation: "refused" },
    "wait",
  ],
  ["got no clear answer", { ...landed, activation: "unclear" }, "wait"],
  ["got no clear answer while its payment is open", { ...open, activation: "unclear" }, "wait"],

  ["isn't found", { ...landed, activation: "notFound" }, "forget"],
  ["isn't found while its payment is open", { ...open, activation: "notFound" }, "forget"],
])("a draw that %s", (_, facts, action) => expect(nextAction(facts)).toBe(action));
