import type { ChainTransfer } from "./chains/transfers";
import type { Owner } from "./owners";
import type { Person } from "./people";

/** What each event carries besides its `person`. `usdc` is in base units, `amount` in whole tokens. */
interface Payloads {
  signedUp: object;
  invitationAccepted: { inviter: Person; source: "REFERRAL" | "FRIDAY_DRAW" | "LUCKY_DRAW" };
  pointsAwarded: { points: number; reason: string };
  campaignCompleted: { campaignId: string };
  moneyReceived: {
    symbol: string;
    amount: string;
    sender: Owner | undefined;
    flags: string[];
    transfer: ChainTransfer;
  };
  swapMade: { fromSymbol: string; toSymbol: string; usdc: bigint; transactionHash: string };
  cardActivated: object;
  cardToppedUp: { usdc: bigint };
  cardPurchase: { usdc: bigint; merchant: string };
  /** `paid` includes the provider's fee. */
  rampPurchase: { usdc: bigint; paid: bigint };
  rampSale: { usdc: bigint };
  growthDeposit: { usdc: bigint; vault: string };
  luckyDrawCreated: { groupId: string; usdc: bigint };
  prizeWon: {
    source: "LUCKY_DRAW" | "FRIDAY_DRAW" | "EXCLUSIVE_DRAW";
    /** The draw's or campaign's id. */
    id: string;
    symbol: string;
    amount: string;
    /** The part of the prize's worth that the winner's ambassador earns on top of it. */
    ambassadorShare?: { numerator: number; denominator: number };
  };
}

export type EventName = keyof Payloads;
export type WorldEvent<Name extends EventName> = Payloads[Name] & { person: Person };

/** Lets one feature's service react to another's without importing it. */
export interface Events {
  emit<Name extends EventName>(name: Name, event: WorldEvent<Name>): void;
  on<Name extends EventName>(name: Name, listener: (event: WorldEvent<Name>) => unknown): void;
}

/** Listeners run as background tasks, so a failing listener never fails the emitter. */
export function createEvents(background: (task: () => unknown) => void): Events {
  const listeners: { name: EventName; listener: (event: any) => unknown }[] = [];
  return {
    on: (name, listener) => void listeners.push({ name, listener }),
    emit(name, event) {
      for (const entry of listeners) {
        if (entry.name === name) background(() => entry.listener(event));
      }
    },
  };
}
