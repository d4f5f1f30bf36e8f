import type { Page } from "playwright-core";
import { networks, tokenOf } from "../../sandbox/chains/networks";
import type { ChainTransfer } from "../../sandbox/chains/transfers";
import { walletOf } from "../../sandbox/keys";
import addresses from "../../sandbox/services/addresses";
import base from "../../sandbox/services/base";
import indexer from "../../sandbox/services/indexer";
import type { RunningApp } from "../app";
import { pullToRefresh } from "../gestures";
import { openAnnsPhone } from "../money";
import { screenOf } from "../screen";
import { signIn } from "../signIn";
import { fillInSendToBo } from "../steps/money";

let app: RunningApp;
let page: Page;
beforeAll(async () => void ({ app, page } = await openAnnsPhone()));
afterAll(() => app.close());

const { press, says } = screenOf(() => page);
const rows = (on = page) => on.getByTestId("history-row");
const addressOf = (person: number) =>
  walletOf(app.sandbox.world.people[person]!.id).ethereum.address.toLowerCase();

/** Recycled rows stand in any order in the document, so only their position tells the first. */
const topRow = (on: Page) =>
  rows(on).evaluateAll((all) =>
    all
      .map((row) => ({ y: row.getBoundingClientRect().y, text: row.textContent }))
      .reduce((top, row) => (row.y < top.y ? row : top)),
  );

async function scrollUntil(text: string) {
  await page.mouse.move(195, 600);
  while (!(await page.getByText(text, { exact: true }).first().isVisible())) {
    await page.mouse.wheel(0, 700);
    await page.waitForTimeout(50);
  }
}

/** While the list moves, it cancels a press and hands its rows to other entries. */
async function openRow(text: string) {
  const row = rows().filter({ hasText: text }).first();
  const top = async () => (await row.boundingBox())?.y;
  let before;
  do {
    before = await top();
    await row.scrollIntoViewIfNeeded();
    await page.waitForTimeout(300);
  } while ((await top()) !== before);
  await row.click();
}

test("a swipe turns the home cards without opening one, and a tap leads to a swap's detail", async () => {
  await says("$350.00");
  const bitcoin = page.getByRole("button", { name: /^Bitcoin/ });
  // On a slow machine the drag may seem to be held at its end, and then the cards slide back.
  while (!(await bitcoin.isVisible())) {
    await page
      .getByRole("button", { name: /^Cash Account/ })
      .hover({ position: { x: 260, y: 70 } });
    await page.mouse.down();
    await page.mouse.move(20, 150, { steps: 20 });
    await page.mouse.up();
    await page.waitForTimeout(1000);
  }
  await bitcoin.click();
  await page.waitForURL("/account/account-detail?tab=bitcoin");

  await rows().filter({ hasText: "+0.0015 BTC" }).click();
  for (const text of ["BTC/USDC", "Buy", "0.0015 BTC", "100 USDC", "1 BTC ≈ 66666.67 USDC"]) {
    await says(text);
  }
  // Without a loaded history the detail comes from the indexer.
  await page.reload();
  await says("1 BTC ≈ 66666.67 USDC");
  await page.goto("/account/tx-detail/unknown");
  await says("Transaction not found");
});

test("the draws in the history tell a prize from a return, and open with their own figures", async () => {
  await page.goto("/account/account-detail");
  for (const [row, facts] of [
    ["Lucky Draw Created", ["Lucky draw created details", "25.00 USDC", "Random split"]],
    ["Lucky Draw Returned", ["Lucky draw return details", "Instant Draw", "+$20.88"]],
    ["Lucky Draw Claimed", ["Participant prize won", "+$25.00"]],
  ] as const) {
    await scrollUntil(row);
    await openRow(row);
    for (const fact of facts) await says(fact);
    await press("Back");
  }
});

test("after a pull, a send stands at the top of both histories and its detail agrees with the chain", async () => {
  const bosPhone = await app.newPhone();
  await signIn(app, bosPhone, "bo@example.com");
  await screenOf(bosPhone).press(/^Cash Account/);
  await rows(bosPhone).first().waitFor();
  const onChain: ChainTransfer[] = [];
  app.sandbox.world.use(base).onTransfer((transfer) => onChain.push(transfer));

  await page.goto("/home");
  await press(/^Cash Account/);
  await rows().first().waitFor();
  await press("Send");
  await fillInSendToBo(page, "7.77");
  await press("Send");
  await press("Confirm");
  await says("Transfer submitted successfully");
  // The confirmation sheet has a close button too, until it has slid away.
  await page.getByRole("dialog").waitFor({ state: "hidden" });
  await press("Close");

  const { transactionHash: hash } = onChain.find(({ amount }) => amount === 7_770_000n)!;
  for (const [phone, title, amount, balance, other] of [
    [page, "Sent", "-$7.77", "$342.23", addressOf(1)],
    [bosPhone, "Received", "+$7.77", "$357.77", addressOf(0)],
  ] as const) {
    await pullToRefresh(phone);
    await screenOf(phone).says(amount);
    await screenOf(phone).says(balance);
    expect((await topRow(phone)).text).toMatch(new RegExp(`^${title}..7\\.77`));
    await rows(phone).filter({ hasText: amount }).click();
    await screenOf(phone).says(other);
    await phone.getByRole("link", { name: `${hash.slice(0, 6)}...${hash.slice(-4)}` }).waitFor();
  }
  await bosPhone.close();
});

test("45 earnings take three requests", async () => {
  await page.goto("/account/account-detail?tab=points");
  await says("1250");
  await scrollUntil("Welcome to Zorvi");
  const asked = app.sandbox.requests.filter(
    ({ method, path }) => method === "GET" && path.endsWith("/points/earnings"),
  );
  expect(asked.map(({ query }) => query)).toEqual([0, 20, 40].map((n) => `?skip=${n}&take=20`));
});

test("a long history mounts few rows, and a page costs one lookup of each kind", async () => {
  const { world, requests } = app.sandbox;
  const chain = networks[world.network].base;
  const token = tokenOf(chain, "cbBTC").address.toLowerCase();
  const ann = addressOf(0);
  const pages = 10;
  for (let n = 1; n <= pages * 20; n++) {
    const from = `0x${n.toString(16).padStart(40, "0")}`;
    const transaction = { networkId: chain.networkId, transactionHash: `0x${n}`, time: n };
    const transfer = { ...transaction, from, to: ann, token, amount: BigInt(n), logIndex: 0 };
    const isSwap = n % 2 === 0;
    world
      .use(indexer)
      .add({ ...transfer, blockNumber: 1_000_000 + n, flags: isSwap ? ["swap-out"] : [] });
    if (isSwap) continue;
    const draw = { groupId: `${n}`, shareCode: `${n}`, creatorId: world.people[0]!.id };
    world.use(addresses).register(from, { type: "LUCKYDRAW_VAULT", ...draw });
  }

  await page.goto("about:blank");
  const before = requests.length;
  await page.goto("/account/account-detail?tab=bitcoin");
  await says("Lucky Draw Returned");
  await scrollUntil("+0.005 BTC");

  const count = (text: string) =>
    requests.slice(before).filter(({ body }) => JSON.stringify(body ?? "").includes(text)).length;
  // The last page holds Ann's own past.
  expect(count("GetWalletTransactions")).toBe(pages + 1);
  expect(count("GetExchangesByTxHashes")).toBeLessThanOrEqual(pages + 1);
  expect(count('"lookups"')).toBeLessThanOrEqual(pages + 1);
  expect(await rows().count()).toBeLessThanOrEqual(60);

  // The list keeps its place, and its few rows, under a screen that covers it.
  await openRow("+0.005 BTC");
  await says("Order details");
  await press("Back");
  await says("+0.005 BTC");
  expect(await rows().count()).toBeLessThanOrEqual(60);
});
