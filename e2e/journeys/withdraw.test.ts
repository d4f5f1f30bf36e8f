import type { Page } from "playwright-core";
import { walletOf } from "../../sandbox/keys";
import type { RunningApp } from "../app";
import { openAnnsPhone, usdcOf } from "../money";
import { screenOf } from "../screen";

let app: RunningApp;
let page: Page;
beforeAll(async () => {
  ({ app, page } = await openAnnsPhone());
});
afterEach(() => app.sandbox.clearFaults());
afterAll(() => app.close());

const proxy = "/backend/v1/transaction/paymaster-rpc-proxy";
const outside = walletOf("somebody without the app");
const { press, says } = screenOf(() => page);

/** Ann's and the outside wallet's on-chain USDC balances, in base units. */
const held = () => usdcOf(app, walletOf(app.sandbox.world.people[0]!.id), outside);

/** Fills in the form and opens the confirmation sheet. */
async function review(chainId: string, address: string) {
  await page.goto(`/account/wallet-send?chainId=${chainId}&symbol=USDC`);
  await page.getByLabel("Amount").fill("5");
  await page.getByPlaceholder("Enter wallet address").fill(address);
  await press("Continue");
  await says("Confirm your withdrawal");
}

test("5 USDC leave for an outside wallet on Base", async () => {
  const [ann, other] = (await held()).base;
  await review("base", outside.ethereum.address);
  await press("Confirm");
  await says("Withdrawal submitted successfully");
  expect((await held()).base).toEqual([ann - 5_000_000n, other + 5_000_000n]);

  // Opening the processing screen by its URL must not pay.
  const warning = page.waitForEvent("dialog");
  await page.goto(
    `/account/withdrawal-processing?amount=5&walletAddress=${outside.ethereum.address}`,
  );
  expect((await warning).message()).toContain("Missing withdrawal parameters");
  await (await warning).dismiss();
  await page.waitForURL("/account/account-detail");
  expect((await held()).base).toEqual([ann - 5_000_000n, other + 5_000_000n]);
});

test("a Solana wallet without a token account gets exactly the reviewed amount", async () => {
  const [ann, other] = (await held()).solana;
  await review("solana", outside.solana.address);
  await says("Actual amount received");
  const sheet = await page.getByRole("dialog").innerText();
  const [, received = ""] = /Actual amount received\s+(\d\.\d{6}) USDC/.exec(sheet) ?? [];
  await press("Confirm");
  await says("Withdrawal submitted successfully");
  const arrived = BigInt(received.replace(".", ""));
  expect(arrived).toBeGreaterThan(4_000_000n);
  expect((await held()).solana).toEqual([ann - 5_000_000n, other + arrived]);

  await review("solana", outside.solana.address);
  await page.getByRole("button", { name: "Confirm", disabled: false }).waitFor();
  expect(await page.getByText("Actual amount received").count()).toBe(0);
});

test("a user who leaves during a withdrawal is notified and not navigated away", async () => {
  const [ann] = (await held()).base;
  await review("base", outside.ethereum.address);
  app.sandbox.fault({ path: proxy, rpcMethod: "eth_sendUserOperation", delay: 1500 });
  await press("Confirm");
  await says("Withdrawing money...");
  await page.goBack();
  await page.getByLabel("Amount").fill("7");
  await says("Your withdrawal is pending.");
  expect(await page.getByLabel("Amount").inputValue()).toBe("7");
  expect((await held()).base[0]).toBe(ann - 5_000_000n);
});

test("a refused withdrawal shows the reason and keeps the form", async () => {
  const before = await held();
  await review("base", outside.ethereum.address);
  const body = { jsonrpc: "2.0", id: 1, error: { code: -32500, message: "AA24 signature error" } };
  app.sandbox.fault({ path: proxy, rpcMethod: "eth_sendUserOperation", status: 200, body });
  await press("Confirm");
  await says("Transaction Failed");
  await page.waitForURL(/wallet-send/);
  expect(await page.getByLabel("Amount").inputValue()).toBe("5");
  expect(await held()).toEqual(before);
});
