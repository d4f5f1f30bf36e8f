/** @app-env preview */
import { decodeFunctionData, erc20Abi, erc4626Abi, type Address } from "viem";
import { day } from "../../../../sandbox/clock";
import type { WorldEvent } from "../../../../sandbox/events";
import base from "../../../../sandbox/services/base";
import paymaster from "../../../../sandbox/services/paymaster";
import { addressOn } from "../../../../sandbox/services/vaults";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import type { PaymentOutcome } from "@/wallet/payments/outcomes";
import type { Pay } from "@/wallet/payments/pay";
import { payAs } from "@/wallet/testing/pay";
import { GROWTH_ACCOUNTS } from "../growthAccounts";
import { YEAR_SECONDS } from "./analysis/series";
import { growthApi } from "./service";
import { failureText, sendTransfer, type GrowthTransfer } from "./transfer/sendTransfer";
import { buildWithdrawWithFeeCalls, readUsdcAllowance, readVaultPosition } from "./vault";

const sandbox = useSandbox();
/** The second vault is one that states no limits. */
const [first, second] = GROWTH_ACCOUNTS;
let pay: Pay;
let ann: Address;
beforeAll(async () => {
  await sandbox.world.use(base).open();
  pay = await payAs(sandbox, "ann", "base");
  ann = addressOn("base", sandbox.world.people[0]!) as Address;
});
afterEach(() => sandbox.clearFaults());

const send = (transfer: GrowthTransfer) => sendTransfer(pay, second, ann, transfer);
const cash = () => sandbox.world.use(base).balanceOf(ann, "USDC");
const textOf = (outcome: PaymentOutcome) =>
  outcome.status === "failed" ? failureText(outcome.error) : outcome.status;

function lastYear() {
  const endTimestamp = Math.floor(sandbox.world.clock.now() / 1000);
  return { interval: "DAY", startTimestamp: endTimestamp - YEAR_SECONDS, endTimestamp } as const;
}

test("Ann's seeded curve ends at what the chain says she holds", async () => {
  const { assets } = await readVaultPosition(first.vaultAddress, ann);
  const history = await growthApi.fetchUserPositionHistory(first.vaultAddress, ann, lastYear());
  expect(history.dataPoints).toHaveLength(300);
  expect(history.dataPoints.at(-1)!.y).toBeCloseTo(Number(assets) / 1e6, 4);
  expect(history.currentState?.pnlUsd).toBeCloseTo(Number(assets) / 1e6 - 1000, 4);
  expect(history.yesterdayEarningsUsd).toBeCloseTo(0.14, 1);
});

test("a backend error is thrown rather than read as an empty history", async () => {
  const { netApy } = await growthApi.fetchVaultHistory(first.vaultAddress, lastYear());
  expect(netApy).toHaveLength(365);
  sandbox.fault({ path: "/backend/v1/growth/*", status: 502, times: 4 });
  await expect(growthApi.fetchVaultHistory(first.vaultAddress, lastYear())).rejects.toThrow();
  await expect(
    growthApi.fetchUserPositionHistory(first.vaultAddress, ann, lastYear()),
  ).rejects.toThrow();
  await expect(growthApi.fetchVaultSummaries()).rejects.toThrow();
  await expect(growthApi.fetchUserRewards()).rejects.toThrow();
});

test("a past rate in percent isn't shown as a hundred times what savings gave", async () => {
  const path = `/backend/v1/growth/vaults/${first.vaultAddress}/history`;
  const dataPoints = [
    { timestamp: 1, netApy: 5.23 },
    { timestamp: 2, netApy: 0.0523 },
  ];
  sandbox.fault({ path, status: 200, body: { success: true, data: { dataPoints } } });
  const { netApy } = await growthApi.fetchVaultHistory(first.vaultAddress, lastYear());
  expect(netApy).toEqual([{ x: 2, y: 0.0523 }]);
});

test("a withdrawal above the position fails, whether the bundler or the chain finds out", async () => {
  const { options } = sandbox.world.use(paymaster);
  for (const strict of [false, true]) {
    options.strict = strict;
    expect((await send({ direction: "withdraw", amount: 1_000_000n })).status).toBe("failed");
  }
  expect(await cash()).toBe(250_000_000n);
});

test("a phone that sleeps while a deposit is built doesn't pay hours later", async () => {
  const late: Pay = (payment) => {
    jest.spyOn(Date, "now").mockReturnValue(Date.now() + 600_000);
    return pay(payment);
  };
  const deposit = { direction: "deposit", amount: 1_000_000n } as const;
  const outcome = await sendTransfer(late, second, ann, deposit).finally(jest.restoreAllMocks);
  expect(outcome.status).toBe("failed");
});

test("a failure of the RPC node shows neither its address nor its key", async () => {
  sandbox.fault({ path: "/evm/*", status: 400, times: 50 });
  const outcome = await send({ direction: "deposit", amount: 1_000_000n });
  expect(outcome).toMatchObject({ error: { message: expect.stringContaining("sandbox-evm") } });
  expect(textOf(outcome)).toBe("Something went wrong. Please try again.");
});

test("without a wallet the failure has the general text", async () => {
  const outcome = await sendTransfer(pay, second, undefined, { direction: "deposit", amount: 1n });
  expect(textOf(outcome)).toBe("Something went wrong. Please try again.");
});

test("a fee is a second call that follows the withdrawal", async () => {
  const { vaultAddress: vault, assetAddress: usdc } = second;
  const build = (fee: bigint) => buildWithdrawWithFeeCalls(vault, usdc, 100n, ann, ann, usdc, fee);
  expect(await build(0n)).toHaveLength(1);
  const abi = [...erc20Abi, ...erc4626Abi];
  const calls = (await build(1n)).map(({ to, data }) => [to, decodeFunctionData({ abi, data })]);
  expect(calls).toEqual([
    [vault, { functionName: "withdraw", args: [100n, ann, ann] }],
    [usdc, { functionName: "transfer", args: [usdc, 1n] }],
  ]);
});

test("a deposit earns yield as the days pass, and comes back with it", async () => {
  const { clock, events } = sandbox.world;
  const deposits: WorldEvent<"growthDeposit">[] = [];
  events.on("growthDeposit", (event) => deposits.push(event));

  expect(textOf(await send({ direction: "deposit", amount: 25_500_000n }))).toBe("confirmed");
  expect(await cash()).toBe(224_500_000n);
  expect(await readUsdcAllowance(second.assetAddress, ann, second.vaultAddress)).toBe(0n);
  expect(deposits.map(({ usdc }) => usdc)).toEqual([25_500_000n]);

  clock.advance(20 * day);
  await signIn(sandbox, "ann");
  const { maxWithdraw } = await readVaultPosition(second.vaultAddress, ann);
  // 20 days at about 5.5 % a year.
  expect(Number(maxWithdraw) / 1e6).toBeCloseTo(25.58, 2);
  const history = await growthApi.fetchUserPositionHistory(second.vaultAddress, ann, lastYear());
  expect(history.dataPoints.at(-1)!.y).toBeCloseTo(Number(maxWithdraw) / 1e6, 4);

  expect(textOf(await send({ direction: "withdraw", amount: maxWithdraw }))).toBe("confirmed");
  expect(await cash()).toBe(224_500_000n + maxWithdraw);
});

test("a withdrawal from one vault is no repeat of an open one from the other", async () => {
  await send({ direction: "deposit", amount: 5_000_000n });
  const before = await cash();
  const withdrawal = { direction: "withdraw", amount: 1_000_000n } as const;
  const earlier = sendTransfer(pay, first, ann, withdrawal);
  expect(textOf(await send(withdrawal))).toBe("confirmed");
  expect(textOf(await earlier)).toBe("confirmed");
  expect(await cash()).toBe(before + 2_000_000n);
});

test("a vault that is short of cash offers less than the position", async () => {
  for (const dollars of ["0", "40"]) {
    await sandbox.control("Limit withdrawals", { vault: first.vaultName, dollars });
    const { assets, maxWithdraw } = await readVaultPosition(first.vaultAddress, ann);
    expect(maxWithdraw).toBe(BigInt(dollars) * 1_000_000n);
    expect(assets).toBeGreaterThan(1_000_000_000n);
  }
});
