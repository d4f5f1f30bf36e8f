import type { Page } from "playwright-core";
import base from "../../sandbox/services/base";
import { saleQueryOf } from "../../sandbox/services/ramp/model";
import orders from "../../sandbox/services/ramp/orders";
import solana from "../../sandbox/services/solana";
import type { RunningApp } from "../app";
import { openAnnsPhone } from "../money";
import { screenOf } from "../screen";
import { openRampWidget } from "../steps/money";

let app: RunningApp;
let page: Page;
beforeAll(async () => {
  ({ app, page } = await openAnnsPhone());
});
afterEach(() => app.sandbox.clearFaults());
afterAll(() => app.close());

const { press, says } = screenOf(() => page);
const provider = () => app.sandbox.world.use(orders);
const patches = () => app.sandbox.requests.filter(({ path }) => path.endsWith("/offramp-details"));

test("Ann buys 50 dollars of USDC, sells 20, and finds both in her history", async () => {
  const events: string[] = [];
  for (const name of ["rampPurchase", "rampSale"] as const) {
    app.sandbox.world.events.on(name, ({ usdc }) => events.push(`${name} ${usdc}`));
  }
  await page.goto("/account/account-detail");
  await says("$350.00");
  await press("Add money");

  const abandoned = await openRampWidget(page, "By Credit card or Bank transfer");
  await Promise.all([page.waitForResponse(/intents\/[\w-]+$/), abandoned.close()]);

  const buying = await openRampWidget(page, "By Credit card or Bank transfer");
  await screenOf(buying).press("Pay by bank transfer");
  await buying.getByRole("status").waitFor();
  await buying.close();
  await says("Pending, please come back and check later");
  await app.sandbox.control("Finish a ramp order", { status: "completed" });
  await says("Transfer Successful");
  await says("+49.5 USDC");
  await press("Close");
  await page.goBack();
  await says("$399.50");

  await press("Withdraw");
  await says("Available on Base: $299.50");
  const selling = await openRampWidget(page, "To Credit card or Bank account");
  await selling.getByRole("button", { name: "Sell" }).click({ noWaitAfter: true });
  await says("20 USDC");
  await says(provider().all().at(-1)!.trade!.depositAddress!);
  expect(selling.isClosed()).toBe(true);
  await press("Cancel");
  await press("Review order");
  expect(patches()).toEqual([]);
  await press("Confirm");
  await says("You will receive 19.80 USD shortly");
  await press("View Details");
  await says("≈ 19.8 USD");
  await says("Transfer Successful");
  expect(events).toEqual(["rampPurchase 49500000", "rampSale 20000000"]);

  await page.goto("/account/wallet/deposit");
  await press("Fiat History");
  await says("+$49.50");
  await says("-$20.00");

  await page.goto("/account/wallet-send?chainId=base&symbol=USDC");
  await page.getByLabel("Amount").fill("5");
  await page
    .getByPlaceholder("Enter wallet address")
    .fill(provider().all().at(-1)!.trade!.depositAddress!);
  await press("Continue");
  await says("This is the address of an earlier sale. Money sent there again would be lost.");
  expect(await screenOf(page).button("Confirm").isDisabled()).toBe(true);
});

test("a sale's payment that is cut off by a restart is followed to its end, and not made again", async () => {
  const { world } = app.sandbox;
  const order = provider().place(world.people[0]!, { type: "SELL", amount: "10", chain: "solana" });
  const link = `/dl/offramp/payment?${new URLSearchParams(saleQueryOf(order))}`;
  await page.goto(link);
  await says("10 USDC");
  const rpcMethod = "getSignatureStatuses";
  app.sandbox.fault({ path: "/solana", rpcMethod, status: 502, times: 1000 });
  await Promise.all([
    page.waitForRequest((sent) => !!sent.postData()?.includes(rpcMethod)),
    press("Confirm"),
  ]);
  await says("Sending crypto...");

  await page.goto(link);
  await says("We're checking this transfer. Please don't send it again.");
  const recorded = page.waitForResponse((reply) => reply.request().method() === "PATCH");
  app.sandbox.clearFaults();
  await says("Transfer sent");
  await recorded;
  expect(order.offrampDetails).toMatchObject({ transactionSent: true });
  expect(await world.use(solana).balanceOf(order.trade!.depositAddress!, "USDC")).toBe(10_000_000n);
});

test("a sale's payment that never reached the bundler can be sent again after some minutes", async () => {
  const { world } = app.sandbox;
  const order = provider().place(world.people[0]!, { type: "SELL", amount: "7" });
  const link = `/dl/offramp/payment?${new URLSearchParams(saleQueryOf(order))}`;
  await page.goto(link);
  await says("7 USDC");
  const rpcMethod = "eth_sendUserOperation";
  app.sandbox.fault({ path: "*", rpcMethod, drop: "request", times: 1000 });
  await Promise.all([
    page.waitForEvent("requestfailed", (sent) => !!sent.postData()?.includes(rpcMethod)),
    press("Confirm"),
  ]);

  await page.goto(link);
  await says("We're checking this transfer. Please don't send it again.");
  app.sandbox.clearFaults();
  await press("View Details");
  await says("Pending, please come back and check later");
  await app.advanceClock(6 * 60_000);
  await press("Review order");
  const recorded = page.waitForResponse((reply) => reply.request().method() === "PATCH");
  await press("Send again");
  await says("Transfer sent");
  await recorded;
  expect(order.offrampDetails).toMatchObject({ transactionSent: true });
  expect(await world.use(base).balanceOf(order.trade!.depositAddress!, "USDC")).toBe(7_000_000n);
});
