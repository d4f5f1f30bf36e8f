/** @app-env preview */
import { day } from "../clock";
import type { WorldEvent } from "../events";
import { startSandbox, type Sandbox } from "../server";
import base from "./base";
import solana from "./solana";
import vaults, { addressOn } from "./vaults";

let sandbox: Sandbox;
beforeAll(async () => void (sandbox = await startSandbox()));
afterAll(() => sandbox.close());

test("a file that asks for preview gets the main nets", () => {
  expect(sandbox.world.network).toBe("main");
});

test.each(["base", "solana"] as const)(
  "a vault on %s takes deposits and pays out",
  async (chain) => {
    const { use, people, events, settled } = sandbox.world;
    const ledger = chain === "base" ? use(base) : use(solana);
    const bo = addressOn(chain, people[1]!);
    const received: WorldEvent<"moneyReceived">[] = [];
    events.on("moneyReceived", (event) => received.push(event));

    const vault = use(vaults).create("pot", chain, { type: "CAMPAIGN_VAULT" });
    vault.seed("USDC", 5_000_000n);
    await ledger.fund(vault.address, "USDC", "20");
    // The chain is running by now, so this seed takes the other path.
    vault.seed("USDC", 1_000_000n);
    expect(await vault.balanceOf("USDC")).toBe(26_000_000n);
    expect((await vault.deposits()).map(({ amount }) => amount)).toEqual([20_000_000n]);

    const before = await ledger.balanceOf(bo, "USDC");
    await vault.pay(bo, "USDC", 12_500_000n);
    await expect(vault.pay(bo, "USDC", 14_000_000n)).rejects.toThrow();
    await settled();
    expect(await ledger.balanceOf(bo, "USDC")).toBe(before + 12_500_000n);
    expect(received).toMatchObject([
      { person: people[1], amount: "12.5", symbol: "USDC", sender: { type: "CAMPAIGN_VAULT" } },
    ]);
  },
);

test("Base's block time follows the clock, forward and back", async () => {
  const { clock, use, settled } = sandbox.world;
  const { client, fund, treasury } = await use(base).open();
  for (const jump of [40 * day, -90 * day]) {
    clock.advance(jump);
    await settled();
    await fund(treasury, "USDC", "1");
    const { timestamp } = await client.getBlock();
    expect(Math.abs(Number(timestamp) * 1000 - clock.now())).toBeLessThan(60_000);
  }
});
