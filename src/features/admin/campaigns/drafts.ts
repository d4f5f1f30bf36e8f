import { address } from "@/core/api/schemas";
import type { LocalizedName } from "@/features/fridaydraw/model";

export type Names = Record<keyof LocalizedName, string>;

export const namesOf = (names?: LocalizedName | null, english = ""): Names => ({
  en: names?.en || english,
  zh: names?.zh ?? "",
  "zh-TW": names?.["zh-TW"] ?? "",
});

export interface Schedule {
  timezone: string;
  startAt: string;
  endAt: string;
}

export interface Basics extends Schedule {
  name: string;
  seed: string;
}

/**
 * A saved campaign's lists. The backend may send an empty one as null. Vaults are left out whose address
 * nobody could pay here, because it is broken or on a chain that the app doesn't know.
 */
export const listsOf = <Tier, Source, Account extends { address: string }>(sent: {
  prizeTiers: Tier[] | null;
  entrySourceDefinitions: Source[] | null;
  vaultAccounts?: Account[] | null;
}) => ({
  prizeTiers: sent.prizeTiers ?? [],
  entrySourceDefinitions: sent.entrySourceDefinitions ?? [],
  vaultAccounts: (sent.vaultAccounts ?? []).filter(
    (vault) => address.safeParse(vault.address).success,
  ),
});

const WEEK = 604_800_000;

/** A campaign that begins now and lasts a week. */
export function defaultBasics(name: string): Basics {
  const now = Date.now();
  return {
    name,
    timezone: "Asia/Hong_Kong",
    startAt: new Date(now).toISOString(),
    endAt: new Date(now + WEEK).toISOString(),
    seed: `seed-${now}`,
  };
}

/**
 * Activating puts the saved campaign live, whatever has been typed since. Both requests come from one
 * function, so that equal ones are equal as text.
 */
export const activationProblem = (typed: object, saved: object, problem?: string) =>
  problem || JSON.stringify(typed) !== JSON.stringify(saved)
    ? "Save your changes first"
    : undefined;

/** For every status: the draw may have taken place since the page was read. */
export const terminationWarning =
  "Nobody can claim a prize from it afterwards, not even those who have already won. This action cannot be undone.";

export function editIdCounter(prefix: string) {
  let count = 0;
  return () => `${prefix}${++count}`;
}

/** The props with which a card changes or removes its own item of a list. */
export const itemControls = <Item>(
  items: Item[],
  item: Item,
  onChange: (items: Item[]) => void,
) => ({
  onChange: (changed: Item) => onChange(items.map((one) => (one === item ? changed : one))),
  onRemove: () => onChange(items.filter((one) => one !== item)),
});
