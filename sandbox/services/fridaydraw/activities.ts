import { toUnits } from "../../chains/networks";
import type { Person } from "../../people";
import type { World } from "../../world";
import cards from "../card/cards";
import growthVaults from "../growth/growthVaults";
import { valueOn, vaultDefinitions } from "../growth/model";
import swapRecords from "../swap/swapRecords";
import type { Campaign, EntrySource } from "./model";

const dollars = (amount = 0) => toUnits(amount.toFixed(6), 6);

/** What people do elsewhere in the app that earns entries in the Friday draw. */
const service = (world: World) => {
  const deeds: { personId: string; sourceType: string; usdc: bigint; time: number }[] = [];
  const markedDone = new Set<string>();

  function record({ id }: Person, sourceType: string, usdc: bigint) {
    deeds.push({ personId: id, sourceType, usdc, time: world.clock.now() });
  }
  world.events.on("cardPurchase", ({ person, usdc }) => record(person, "VEVOZAVO_SPEND", usdc));
  // Fees count, so that buying exactly the amount that a task names completes it.
  world.events.on("rampPurchase", ({ person, paid }) => record(person, "ONRAMPER", paid));
  world.events.on("swapMade", ({ person, fromSymbol, usdc, transactionHash }) => {
    const fee = world.use(swapRecords).feeOf(transactionHash);
    if (fromSymbol === "USDC") record(person, "SWAP", usdc + fee);
  });

  /** Read from the vaults, because withdrawals and older deposits count too. */
  function averageGrowthOf(person: Person) {
    const { today, flowsOf } = world.use(growthVaults);
    const values = vaultDefinitions.flatMap((vault) =>
      [0, 1, 2].map((daysAgo) => valueOn(vault, flowsOf(vault, person), today() - daysAgo)),
    );
    return values.reduce((sum, value) => sum + value, 0n) / 3n;
  }

  /** A purchase counts only if it was made during the campaign; a card and a balance may be older. */
  function hasDone(person: Person, campaign: Campaign, { sourceType, metadata = {} }: EntrySource) {
    if (markedDone.has(`${person.id} ${sourceType}`)) return true;
    if (sourceType === "VEVOZAVO_CARD_ACTIVATE") {
      const card = world.use(cards).cardOf(person);
      return card !== undefined && card.status !== "notActivated";
    }
    if (sourceType === "GROWTH") {
      const average = averageGrowthOf(person);
      return average > 0n && average >= dollars(metadata.minAvgAccountValueOfLast3Days);
    }
    const minimum =
      sourceType === "VEVOZAVO_SPEND"
        ? BigInt(metadata.minimumSpendCents ?? 0) * 10_000n
        : dollars(metadata.minSwapValue ?? metadata.acceptedOnramperTokens?.[0]?.minAmount);
    return deeds.some(
      (deed) =>
        deed.personId === person.id &&
        deed.sourceType === sourceType &&
        deed.usdc >= minimum &&
        deed.time >= Date.parse(campaign.startAt),
    );
  }

  return {
    hasDone,
    markDone: ({ id }: Person, sourceType: string) => void markedDone.add(`${id} ${sourceType}`),
  };
};

export default service;
