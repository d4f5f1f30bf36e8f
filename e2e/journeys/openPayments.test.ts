import type { Page } from "playwright-core";
import { walletOf } from "../../sandbox/keys";
import solana from "../../sandbox/services/solana";
import type { RunningApp } from "../app";
import { openAnnsPhone, usdcOf } from "../money";
import { screenOf } from "../screen";
import { fillInSendToBo } from "../steps/money";

let app: RunningApp;
let page: Page;
beforeAll(async () => {
  ({ app, page } = await openAnnsPhone());
});
afterEach(() => app.sandbox.clearFaults());
afterAll(() => app.close());

const proxy = "/backend/v1/transaction/paymaster-rpc-proxy";
const checking = "We're checking this transfer. Please don't send it again.";
const { press } = screenOf(() => page);
const shows = (text: string) => page.getByText(text, { exact: true }).filter({ visible: true });
const walletOfPerson = (index: number) => walletOf(app.sandbox.world.people[index]!.id);
const bosUsdc = async (chain: "base" | "solana") =>
  (await usdcOf(app, walletOfPerson(0), walletOfPerson(1)))[chain][1];

const openForm = (chain: string) => page.goto(`/account/send?defaultToken=usdc-${chain}`);

async function review() {
  await fillInSendToBo(page, "3");
  await press("Send");
}

/** Presses Confirm, and waits until the app has called this JSON-RPC method. */
async function confirmUntil(rpcMethod: string) {
  const request = page.waitForRequest((sent) => !!sent.postData()?.includes(`"${rpcMethod}"`));
  await press("Confirm");
  await request;
}

test("after a restart the form warns of an open payment, and sending it again needs a second yes", async () => {
  const before = await bosUsdc("base");
  await openForm("base");
  await review();
  app.sandbox.fault({
    path: proxy,
    rpcMethod: "eth_sendUserOperation",
    drop: "request",
    times: 1000,
  });
  await confirmUntil("eth_sendUserOperation");
  await openForm("base");
  await shows(checking).waitFor();
  app.sandbox.clearFaults();

  await review();
  page.once("dialog", (dialog) => void dialog.dismiss());
  await press("Confirm");
  await page.waitForURL(/success/);
  await page.getByRole("heading", { name: checking }).waitFor();
  expect(await bosUsdc("base")).toBe(before);

  await openForm("base");
  await review();
  page.once("dialog", (dialog) => void dialog.accept());
  await press("Confirm");
  await shows("Transfer submitted successfully").waitFor();
  expect(await bosUsdc("base")).toBe(before + 3_000_000n);
  const nonces = app.sandbox.requests
    .map(({ body }) => body as { method?: string; params: [{ nonce: string }] } | undefined)
    .filter((body) => body?.method === "eth_sendUserOperation")
    .map((body) => body!.params[0].nonce);
  expect(new Set(nonces).size).toBe(1);
});

test("a payment that ends after a restart is reported by a toast", async () => {
  await openForm("solana");
  await review();
  (await app.sandbox.world.use(solana).open()).faults.lose = 1;
  await confirmUntil("getSignatureStatuses");
  await openForm("solana");
  await shows(checking).waitFor();

  await app.advanceClock(100_000);
  await shows("Your transfer didn't go through").waitFor();
  await shows(checking).waitFor({ state: "detached" });
});

test.each([
  ["landed", 0, "Transfer submitted successfully"],
  ["was lost", 1, "Your transfer didn't go through"],
])("the result screen finds out that a payment %s during an outage", async (_, lose, heading) => {
  await openForm("solana");
  await review();
  (await app.sandbox.world.use(solana).open()).faults.lose = lose;
  app.sandbox.fault({
    path: "/solana",
    rpcMethod: "getSignatureStatuses",
    status: 502,
    times: 1000,
  });
  await confirmUntil("getSignatureStatuses");
  await app.advanceClock(130_000);
  await page.getByRole("heading", { name: checking }).waitFor();

  app.sandbox.clearFaults();
  await page.getByRole("heading", { name: heading }).waitFor();
});

test("a payment shows its result although no more scripts can be loaded", async () => {
  await openForm("base");
  await review();
  await shows("Confirm Transfer").waitFor();
  await page.waitForLoadState("networkidle");
  await page.route("**/*.js", (route) => route.abort());
  await press("Confirm");
  await shows("Transfer submitted successfully").waitFor();
  await page.unrouteAll();
});

test("a URL can't make up a verified recipient", async () => {
  const { address } = walletOf("an attacker").ethereum;
  await page.goto(
    `/account/send?fromScan=true&verified=true&username=alice&baseAddress=${address}`,
  );
  await page.getByPlaceholder("Enter email or wallet address").waitFor();
  expect(await page.getByText("@alice").count()).toBe(0);
});
