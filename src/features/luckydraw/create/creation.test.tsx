import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";
import { walletOf } from "../../../../sandbox/keys";
import base from "../../../../sandbox/services/base";
import draws from "../../../../sandbox/services/luckydraw/draws";
import solana from "../../../../sandbox/services/solana";
import { store } from "@/core/store";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { systemAlert } from "@/device/systemAlert";
import { pendingTransferInfoAtom } from "@/features/transfers/plan/state";
import { formatTokenAmount } from "@/i18n/format";
import { renderApp } from "@/ui/testing/renderApp";
import { recordPayment, startedPayments } from "@/wallet/payments/journal";
import { luckyDrawService } from "../service";
import { CreateLuckyDrawScreen } from "./CreateLuckyDrawScreen";
import { runCreation } from "./creation";
import { forgetPendingDraw, fundingOf, pendingDraws } from "./pendingDraw";
import type { LuckyDrawCreator } from "./useLuckyDrawCreator";

jest.mock("@/device/systemAlert");

const sandbox = useSandbox();
const GROUPS = "/backend/v1/luckydraw/groups";
const activation = { method: "PATCH", path: `${GROUPS}/id/*` };
const refusal = { ...activation, status: 400, body: { code: 400, message: "Not yet" } };

const ann = () => sandbox.world.people[0]!;
const balance = () =>
  sandbox.world.use(base).balanceOf(walletOf(ann().id).ethereum.address, "USDC");
let before: bigint;
const spent = async () => before - (await balance());

beforeAll(async () => {
  await Promise.all([sandbox.world.use(base).open(), sandbox.world.use(solana).open()]);
  await signIn(sandbox, "ann");
}, 60_000);
beforeEach(async () => {
  sandbox.requests.length = 0;
  jest.mocked(systemAlert).mockClear();
  before = await balance();
});

const bodies = (method: string) =>
  sandbox.requests
    .filter((request) => request.method === method && request.path.startsWith(GROUPS))
    .map(({ body }) => body as Record<string, unknown>);
const statusesSent = () => bodies("PATCH").map(({ status }) => status);
const noncesSent = () =>
  sandbox.requests
    .map(({ body }) => body as { method?: string; params: { nonce: string }[] } | undefined)
    .filter((body) => body?.method === "eth_sendUserOperation")
    .map((body) => BigInt(body!.params[0]!.nonce));
const newestDraw = () => sandbox.world.use(draws).all().at(-1)!;

const openScreen = (chainId = "base-sepolia") =>
  renderApp(
    { "luckydraw/create": CreateLuckyDrawScreen, "luckydraw/success": () => null },
    { url: `/luckydraw/create?symbol=USDC&chainId=${chainId}` },
  );

function fillIn(amount = "10") {
  fireEvent.changeText(screen.getByLabelText("Total prize pool"), amount);
  fireEvent.changeText(screen.getByLabelText("Number of draws: Other"), "3");
}

async function pressCreate() {
  fireEvent.press(await screen.findByRole("button", { name: "Create", disabled: false }));
}

async function openAndCreate() {
  const app = openScreen();
  fillIn();
  await pressCreate();
  return app;
}

const untilSuccess = (app: ReturnType<typeof openScreen>) =>
  waitFor(() => expect(app.getPathname()).toBe("/luckydraw/success"));

async function untilAlert(text: string) {
  const last = () => jest.mocked(systemAlert).mock.lastCall?.[1];
  await waitFor(() => expect(last()).toContain(text));
  jest.mocked(systemAlert).mockClear();
}

test("10 USDC in 3 even shares are paid once, and a lost activation reply is no failure", async () => {
  sandbox.fault({ ...activation, drop: "reply" });
  const app = openScreen();
  fillIn();
  fireEvent.press(screen.getByRole("radio", { name: /Even split/ }));
  await pressCreate();
  await untilSuccess(app);

  const { token, shareCode } = newestDraw();
  expect(bodies("POST")).toEqual([
    { chainType: "BASE_SEPOLIA", tokenAddress: token.address, type: "INSTANT", splitType: "EQUAL" },
  ]);
  expect(bodies("PATCH")).toEqual([
    { status: "ACTIVE", rewardAmounts: ["3330000", "3330000", "3340000"] },
  ]);
  expect(app.getSearchParams()).toMatchObject({
    shareCode,
    totalPrizeUsd: "10",
    chainName: "Base",
  });
  expect(await spent()).toBe(10_000_000n);
  expect([await pendingDraws.read(ann().id), await startedPayments()]).toEqual([undefined, []]);
});

test("a funded draft is activated with the same shares when the screen opens again", async () => {
  sandbox.fault(refusal);
  const first = await openAndCreate();
  await untilAlert("Failed to activate lucky draw. Please try again.\nNot yet");
  first.unmount();

  await untilSuccess(openScreen());
  const [refused, accepted] = bodies("PATCH");
  expect([bodies("POST").length, statusesSent()]).toEqual([1, ["ACTIVE", "ACTIVE"]]);
  expect(accepted).toEqual(refused);
  expect(await spent()).toBe(10_000_000n);
});

test("only a second refusal cancels a funded draft, and the money comes back", async () => {
  sandbox.fault(refusal);
  sandbox.fault({ ...activation, status: 503 });
  sandbox.fault(refusal);
  await openAndCreate();
  await untilAlert("activate lucky draw. Please try again.\nNot yet");
  await pressAgain();
  await untilAlert("activate lucky draw. Please try again.");
  expect(await spent()).toBe(10_000_000n);

  await pressAgain();
  await untilAlert("The draw was cancelled");
  expect(statusesSent()).toEqual(["ACTIVE", "ACTIVE", "ACTIVE", "CANCELLED"]);
  expect(await spent()).toBe(0n);
});

/** Buttons ignore a press within 300 ms of the last one. */
async function pressAgain() {
  await act(() => new Promise((resolve) => setTimeout(resolve, 350)));
  await pressCreate();
}

/** What an app leaves behind when it is killed between journalling a funding and sending it. */
async function leaveUnsentFunding(nonce: bigint, amount = "5000000") {
  const tokenAddress = sandbox.world.use(draws).find("shareCode", "ann-instant").token.address;
  const draft = await luckyDrawService.createDraftGroup({
    chainType: "BASE_SEPOLIA",
    tokenAddress,
    type: "INSTANT",
    splitType: "EQUAL",
  });
  await pendingDraws.write(ann().id, {
    groupId: draft.id,
    rewardAmounts: [amount],
    funding: {
      chainId: "base-sepolia",
      vaultAddress: draft.vaultAccountAddress!,
      tokenAddress,
      amount,
    },
    success: {
      shareCode: draft.shareCode,
      totalPrizeUsd: "5",
      tokenSymbol: "USDC",
      drawType: "INSTANT",
      chainName: "Base",
    },
    event: {},
    wasRefused: true,
  });
  await recordPayment({
    ...fundingOf(draft.id),
    userId: ann().id,
    chainId: "base-sepolia",
    startedAt: Date.now(),
    trace: { operations: [`0x${"ab".repeat(32)}`], nonce: String(nonce) },
  });
  return draft;
}

test("only Create resends an unsent funding: to the same vault, under the same nonce, from either chain", async () => {
  const nonce = 7n << 64n;
  const { shareCode } = await leaveUnsentFunding(nonce);
  const app = openScreen("solana-devnet");
  await untilAlert("Please don't send it again");
  expect(await spent()).toBe(0n);

  fillIn();
  await pressCreate();
  await untilSuccess(app);
  expect(app.getSearchParams()).toMatchObject({ shareCode, totalPrizeUsd: "5" });
  expect([bodies("POST").length, statusesSent()]).toEqual([1, ["ACTIVE", "ACTIVE"]]);
  expect(await spent()).toBe(5_000_000n);
  expect(noncesSent()).toEqual([nonce]);
});

test("a rejected resend leaves the funding's end unknown, so nothing is cancelled or paid", async () => {
  const { id: groupId } = await leaveUnsentFunding(999n);
  openScreen();
  await untilAlert("Please don't send it again");
  fillIn();
  await pressCreate();
  await untilAlert("Please don't send it again");
  expect([bodies("POST").length, statusesSent()]).toEqual([1, ["ACTIVE", "ACTIVE"]]);
  expect(await spent()).toBe(0n);

  await act(() => forgetPendingDraw(ann().id, groupId));
  await luckyDrawService.cancelDraftGroup(groupId);
});

test("an unsent funding that the balance no longer covers is voided, and the new draw is created", async () => {
  const nonce = 8n << 64n;
  await leaveUnsentFunding(nonce, String(before + 1n));
  const app = openScreen();
  await untilAlert("Please don't send it again");
  fillIn();
  await pressCreate();
  await waitFor(() => expect(statusesSent()).toContain("CANCELLED"));
  await untilSuccess(app);
  expect(app.getSearchParams()).toMatchObject({ totalPrizeUsd: "10" });
  expect(statusesSent()).toEqual(["ACTIVE", "ACTIVE", "CANCELLED", "ACTIVE"]);
  expect([noncesSent()[0], await spent(), await startedPayments()]).toEqual([
    nonce,
    10_000_000n,
    [],
  ]);
});

test("an activation that can't be confirmed is no failure, and the next attempt shows its draw", async () => {
  sandbox.fault({ ...activation, drop: "reply" });
  sandbox.fault({ method: "GET", path: `${GROUPS}/id/*`, status: 502, times: 3 });
  const app = await openAndCreate();
  await untilAlert("We couldn't confirm");
  await pressAgain();
  await untilAlert("We couldn't confirm");
  await pressAgain();
  await untilSuccess(app);
  expect([bodies("POST").length, await spent()]).toEqual([1, 10_000_000n]);
});

test("a draft whose funding failed is replaced, with the days that are still being typed", async () => {
  const error = { code: -32500, message: "AA24 signature error" };
  sandbox.fault({
    path: "/backend/v1/transaction/paymaster-rpc-proxy",
    rpcMethod: "eth_sendUserOperation",
    status: 200,
    body: { jsonrpc: "2.0", id: 1, error },
  });
  const app = await openAndCreate();
  await untilAlert("Failed to transfer funds");
  expect(statusesSent()).toEqual([]);

  fireEvent.press(screen.getByRole("tab", { name: "Scheduled Draw" }));
  fireEvent.changeText(screen.getByLabelText("Draw opens in: Other"), "12");
  await pressAgain();
  await untilSuccess(app);
  expect(statusesSent()).toEqual(["CANCELLED", "ACTIVE"]);
  expect(bodies("POST")[1]).toMatchObject({ type: "SCHEDULED", startDelaySeconds: 12 * 86_400 });
  expect(await spent()).toBe(10_000_000n);
});

test("a funding that a node refuses shows no URL, which may hold an access key", async () => {
  sandbox.fault({
    path: "/backend/v1/transaction/paymaster-rpc-proxy",
    rpcMethod: "pm_getPaymasterData",
    status: 400,
  });
  await openAndCreate();
  await waitFor(() => expect(jest.mocked(systemAlert)).toHaveBeenCalledTimes(2));
  expect(jest.mocked(systemAlert).mock.lastCall![1]).toContain("Failed to transfer funds");
  expect(JSON.stringify(jest.mocked(systemAlert).mock.calls)).not.toMatch(/https?:/);
  await luckyDrawService.cancelDraftGroup(newestDraw().id);
});

test("a broken rule, and a draft without a vault, stop before any money moves", async () => {
  openScreen();
  fillIn("4.99");
  await pressCreate();
  await screen.findByText("Amount must be at least $5");
  expect(bodies("POST")).toEqual([]);

  const data = { id: "no-vault", shareCode: "a", status: "DRAFT" };
  sandbox.fault({ method: "POST", path: GROUPS, status: 200, body: { success: true, data } });
  fillIn();
  await pressAgain();
  await untilAlert("Failed to transfer funds. Please try again.\nNot ready to fund vault address");
  expect([statusesSent(), await spent()]).toEqual([[], 0n]);
});

test("a pool that the chain can't pay alone offers to move the shortfall, and creates nothing", async () => {
  const amount = formatTokenAmount(String(before + 2_000_000n), 6);
  openScreen();
  fillIn(amount);
  fireEvent.press(await screen.findByRole("button", { name: "Move", disabled: false }));
  expect(store.get(pendingTransferInfoAtom)).toMatchObject({
    sourceChain: "SOLANA_DEVNET",
    destChain: "BASE_SEPOLIA",
    amountDisplay: "2",
    context: {
      type: "lucky_draw",
      params: { label: `For ${amount} USD Lucky Draw`, chainId: "base-sepolia" },
    },
  });
  expect(bodies("POST")).toEqual([]);
});

test("a draw funded just before another user signs in waits for its creator", async () => {
  const first = await openAndCreate();
  await waitFor(async () => expect((await startedPayments())[0]?.result).toBeDefined());
  first.unmount();
  await signIn(sandbox, "bo");
  // Runs take turns, so this one ends after Ann's.
  await runCreation({} as LuckyDrawCreator, jest.fn());
  expect([statusesSent(), jest.mocked(systemAlert).mock.calls]).toEqual([[], []]);

  await signIn(sandbox, "ann");
  await untilSuccess(openScreen());
  expect(await spent()).toBe(10_000_000n);
});
