/*
 * The vaults' yield, day by day. Day 0 is the day on which the world began, and a day's figures are
 * taken at its start. Amounts are base units of USDC.
 */

export interface VaultDefinition {
  /** In lower case. settings/sandbox.env names the same addresses. */
  address: `0x${string}`;
  name: string;
  symbol: string;
  curatorName: string;
  /** The net APY around which the daily ones swing, in basis points. */
  typicalApy: number;
  /** What people outside the app have deposited. */
  outsideDeposits: bigint;
  /** The lending protocol's version. */
  version: 1 | 2;
}

export const vaultDefinitions: [VaultDefinition, VaultDefinition] = [
  {
    address: "0x0c09a4d9d44b81dcec2a3a1fafa3fb4ba9dd9e8f",
    name: "Steakhouse Prime USDC",
    symbol: "steakUSDC",
    curatorName: "Steakhouse",
    typicalApy: 480,
    outsideDeposits: 48_215_630_000_000n,
    version: 1,
  },
  {
    address: "0x51c9d16ff61a92b68484d17b62e0a56435d735d0",
    name: "Gauntlet USDC Prime",
    symbol: "gtUSDCp",
    curatorName: "Gauntlet",
    typicalApy: 530,
    outsideDeposits: 31_870_420_000_000n,
    version: 2,
  },
];

/** The vaults' history begins on this day. */
export const firstDay = -400;

/** A deposit, or with negative `assets` a withdrawal. */
export interface Flow {
  day: number;
  assets: bigint;
}

/** In basis points. Three waves make a curve that looks like a market's and is the same in every run. */
export const netApyOn = ({ typicalApy }: VaultDefinition, day: number) =>
  Math.round(typicalApy + 55 * Math.sin(day / 47) + 22 * Math.sin(day / 9) + 7 * Math.cos(day));

/** What `assets` grow to from one day to a later one, compounded daily. */
export function grow(vault: VaultDefinition, assets: bigint, fromDay: number, toDay: number) {
  // The extra digits keep a small deposit's daily interest from being rounded away.
  const precision = 10n ** 12n;
  let value = assets * precision;
  for (let day = fromDay; day < toDay; day++) {
    value += (value * BigInt(netApyOn(vault, day))) / (10_000n * 365n);
  }
  return value / precision;
}

export const sum = (amounts: bigint[]) => amounts.reduce((total, amount) => total + amount, 0n);

/** What a position is worth at the start of a day. */
export function valueOn(vault: VaultDefinition, flows: Flow[], day: number) {
  const earlier = flows.filter((flow) => flow.day < day);
  const value = sum(earlier.map((flow) => grow(vault, flow.assets, flow.day, day)));
  return value > 0n ? value : 0n;
}

/** What a position earned during the day before this one. */
export function earnedBefore(vault: VaultDefinition, flows: Flow[], day: number) {
  const added = sum(flows.filter((flow) => flow.day === day - 1).map(({ assets }) => assets));
  return valueOn(vault, flows, day) - valueOn(vault, flows, day - 1) - added;
}
