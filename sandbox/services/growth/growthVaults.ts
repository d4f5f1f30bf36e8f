/*
 * Keeps the state behind the growth vaults: each person's flows, the vaults' cash limits and the
 * day up to which yield is paid. On the main net it installs the vaults on the chain, turns USDC
 * transfers into flows and mints the yield as days pass; on another net none of this is hooked up.
 * Chain and figures agree because both use the model's grow and the same day count from `today`.
 * Ann's past is entered in three places that must match: her flows, her position on the chain and
 * the indexer's history.
 */
import { fromUnits, networks, tokenOf, toUnits } from "../../chains/networks";
import type { ChainTransfer } from "../../chains/transfers";
import { day, hour } from "../../clock";
import { action } from "../../control/actions";
import type { Person } from "../../people";
import { Refusal, type World } from "../../world";
import addresses from "../addresses";
import base from "../base";
import indexer from "../indexer";
import { addressOn } from "../vaults";
import { grow, valueOn, vaultDefinitions, type Flow, type VaultDefinition } from "./model";

/** Ann's past in the first vault: $1,000 net. */
const annsFlows: Flow[] = [
  { day: -300, assets: 500_000_000n },
  { day: -170, assets: 300_000_000n },
  { day: -60, assets: -150_000_000n },
  { day: -9, assets: 250_000_000n },
  { day: -4, assets: 100_000_000n },
];

/**
 * In lower case because vaultIn compares it directly with a transfer's token.
 */
const usdc = tokenOf(networks.main.base, "USDC").address.toLowerCase();
/**
 * Loads the module on first use rather than with this one; later calls get the same loaded module.
 */
const onChain = () => import("./onChain");

/** The growth vaults on Base, and who has put what into them. Only the main net has them. */
const service = (world: World) => {
  const exist = world.network === "main";
  const [firstVault] = vaultDefinitions;
  const ann = world.people[0]!;
  // The app rounds its windows down to five minutes, and day 0 must begin inside them.
  const origin = world.clock.now() - hour;
  const flows = new Map<string, Flow[]>();
  // A fifth of the outside deposits: $48,215,630 gives a limit of $9,643,126. The key is the
  // definition object itself, not its address.
  const cashLimits = new Map(vaultDefinitions.map((vault) => [vault, vault.outsideDeposits / 5n]));
  /** The day up to which the vaults have been paid their yield. */
  let paidDay = 0;

  /** Never goes back, since yield that was paid stays paid. */
  const today = () => Math.max(paidDay, Math.floor((world.clock.now() - origin) / day));

  // Returns the stored array, not a copy: record and the setup below push into it, so readers must
  // leave it unchanged.
  function flowsOf(vault: VaultDefinition, person: Person): Flow[] {
    const key = `${vault.address} ${person.id}`;
    if (!flows.has(key)) flows.set(key, []);
    return flows.get(key)!;
  }

  // Both ends must be known, since record takes the end that isn't the vault as the person's.
  const vaultIn = ({ token, from, to }: ChainTransfer) =>
    token === usdc && from && to
      ? vaultDefinitions.find(({ address }) => address === from || address === to)
      : undefined;

  function record(transfer: ChainTransfer) {
    const vault = vaultIn(transfer);
    if (!vault) return;
    const isDeposit = transfer.to === vault.address;
    const owner = world.use(addresses).ownerOf(isDeposit ? transfer.from! : transfer.to!);
    // Transfers of owners who aren't people of this world are left out of the flows.
    if (!owner || !("person" in owner)) return;
    const { person } = owner;
    const { amount } = transfer;
    // A withdrawal of 40 USDC is stored as -40000000n. As valueOn counts only earlier days, the
    // flow shows in the daily figures from the next day on.
    flowsOf(vault, person).push({ day: today(), assets: isDeposit ? amount : -amount });
    if (isDeposit)
      world.events.emit("growthDeposit", { person, usdc: amount, vault: vault.address });
  }

  /** Pays the yield of the days that have passed. It waits for the chain's start rather than causing it. */
  function payYield() {
    const [fromDay, toDay] = [paidDay, today()];
    if (!exist || toDay === fromDay) return;
    // Moved on before the chain work is queued, so that a call in the meantime finds no day due
    // and the same yield isn't minted twice. Going from day 3 to day 5 pays for days 3 and 4.
    paidDay = toDay;
    world.use(base).prepare(async (chain) => {
      for (const vault of vaultDefinitions) {
        const assets = await chain.balanceOf(vault.address, "USDC");
        // Mints only the growth: the vault's whole balance compounded over the days, less that
        // balance.
        await chain.mint(vault.address, "USDC", grow(vault, assets, fromDay, toDay) - assets);
      }
    });
  }

  async function setCashLimit(vault: VaultDefinition, limit: bigint) {
    // The chain comes first: if this fails, the map keeps the old limit, which is what the figures
    // report.
    await (await onChain()).setCashLimit(await world.use(base).open(), vault.address, limit);
    cashLimits.set(vault, limit);
  }

  if (exist) {
    flowsOf(firstVault, ann).push(...annsFlows);
    world.use(base).prepare(async (chain) => {
      // All of Ann's flows lie before day 0, so each one counts with its interest up to then. The
      // same flows feed flowsOf, so the chain starts at the value that the figures show.
      const anns = { owner: addressOn("base", ann), assets: valueOn(firstVault, annsFlows, 0) };
      for (const [vault, cashLimit] of cashLimits) {
        await (
          await onChain()
        ).installVault(chain, vault, cashLimit, vault === firstVault ? [anns] : []);
      }
    });
    world.use(base).onTransfer(record);
    world.clock.onChange(payYield);

    world.use(indexer).addFlagRule((transfer) => {
      const vault = vaultIn(transfer);
      // Gives undefined for transfers that don't touch a vault, and so no flag.
      return vault && [transfer.to === vault.address ? "morpho-deposit" : "morpho-withdraw"];
    });
    world.use(indexer).addHistory(({ base: { owners, record: addTransaction } }) => {
      const [wallet, vault] = [owners[0]!, firstVault.address];
      for (const { day, assets } of annsFlows) {
        // Negating the day turns -300 into 300. Amounts are positive here, so a withdrawal is
        // negated and its direction shown by swapping the two ends.
        addTransaction(
          -day,
          assets > 0n
            ? { from: wallet, to: vault, amount: assets }
            : { from: vault, to: wallet, amount: -assets },
        );
      }
    });
  }

  return {
    today,
    /** In seconds since 1970. */
    startOf: (dayNumber: number) => Math.floor((origin + dayNumber * day) / 1000),
    flowsOf,
    // Looks up by identity, so it needs an object from vaultDefinitions; a copy would find
    // nothing.
    cashLimitOf: (vault: VaultDefinition) => cashLimits.get(vault)!,
    setCashLimit,
    async positionOf(vault: VaultDefinition, person: Person) {
      const chain = await world.use(base).open();
      return (await onChain()).readPosition(chain, vault.address, addressOn("base", person));
    },
    // Days also pass in real time, without a jump of the clock.
    before: () => void payYield(),

    controls: {
      title: "Growth accounts",
      status: () => [
        "The vaults pay their yield once a day: advance the clock to see it.",
        ...[...cashLimits].map(
          ([{ name }, limit]) => `${name} can pay out $${fromUnits(limit, 6)} at once.`,
        ),
      ],
      actions: [
        action(
          "Limit withdrawals",
          { vault: vaultDefinitions.map(({ name }) => name), dollars: "100" },
          async ({ vault, dollars }) => {
            // Only digits pass: "0" is accepted, while "25.5" and "-5" are refused. "100" becomes
            // 100000000n.
            if (!/^\d+$/.test(dollars)) throw new Refusal(400, "dollars must be a whole number");
            const chosen = vaultDefinitions.find(({ name }) => name === vault)!;
            await setCashLimit(chosen, toUnits(dollars, 6));
          },
        ),
      ],
    },
  };
};

export default service;
