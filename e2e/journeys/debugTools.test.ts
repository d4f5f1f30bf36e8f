import type { Page } from "playwright-core";
import { walletOf } from "../../sandbox/keys";
import base from "../../sandbox/services/base";
import type { RunningApp } from "../app";
import { openAnnsPhone, usdcOf } from "../money";
import { screenOf } from "../screen";

let app: RunningApp;
let page: Page;
const alerts: string[] = [];
beforeAll(async () => {
  ({ app, page } = await openAnnsPhone());
  await page.context().grantPermissions(["clipboard-read", "clipboard-write"]);
  page.on("dialog", (dialog) => {
    alerts.push(dialog.message());
    void dialog.accept();
  });
});
afterAll(() => app.close());

const wallets = () => app.sandbox.world.people.slice(0, 2).map(({ id }) => walletOf(id));
const { pressLast, says } = screenOf(() => page);
const type = (placeholder: string, value: string) =>
  page.getByPlaceholder(placeholder, { exact: true }).last().fill(value);

async function confirm(name: string) {
  await pressLast(name);
  await page.getByRole("dialog").waitFor({ state: "detached" });
  return alerts.pop();
}

test("an imported wallet gets an account that sends, deposits, withdraws, signs and exports", async () => {
  const phrase = `${"abandon ".repeat(11)}about`;
  await page.goto("/debug/dashboard");
  await pressLast("Add a wallet");
  await page.getByRole("menuitem", { name: "Import Existing Wallet" }).click();
  await type("Enter wallet name", "Spare");
  await type("Enter seed phrase", `${phrase}\n`);
  await pressLast("Import Wallet");
  await page.getByRole("button", { name: "Spare" }).click({ position: { x: 10, y: 10 } });

  await page.waitForURL(/wallet-details/);
  await page.getByRole("button", { name: /^0x/ }).last().click();
  await says("Copied!");
  const account = await page.evaluate(() => navigator.clipboard.readText());
  const chain = app.sandbox.world.use(base);
  await chain.fund(account, "USDC", "10");
  await page.reload();
  await says("10.0000 USDC");

  await pressLast("Send");
  await pressLast("Asset: ETH");
  await pressLast("USDC (Balance: 10)");
  await type("Destination Address (0x...)", wallets()[1]!.ethereum.address);
  await type("Amount (USDC)", "1.5");
  expect(await confirm("Send")).toMatch(/Transaction sent! Hash: 0x/);
  await says("8.5000 USDC");

  await pressLast("Deposit");
  await type("Amount (USDC)", "5");
  expect(await confirm("Deposit")).toMatch(/Deposit transaction sent!/);
  await says("5 USDC");
  await pressLast("Withdraw");
  await pressLast("Max");
  expect(await confirm("Withdraw")).toMatch(/Withdraw transaction sent!/);
  expect(await chain.balanceOf(account, "USDC")).toBe(8_500_000n);

  await pressLast("Sign");
  await page.getByRole("dialog").getByRole("button", { name: "Sign" }).click();
  await says(/^0x[\da-f]{130,}$/i);
  await confirm("Done");
  await pressLast("Export");
  await says(phrase);
});

test("the demo moves 0.1 USDC to Base and back, and swaps", async () => {
  const [ann, bo] = wallets();
  const held = async () => {
    const { base, solana } = await usdcOf(app, ann!, bo!);
    return [base[0], solana[0]] as const;
  };
  async function bridge() {
    const before = await held();
    await pressLast("Bridge 0.1 USDC");
    await says("Claim Tx");
    return (await held()).map((units, i) => units - before[i]!);
  }

  await page.goto("/debug/demo");
  await says("Fast Transfer Available (~10s)");
  const [arrived, burned] = await bridge();
  expect(burned).toBe(-100_000n);
  expect(arrived).toBeGreaterThan(0n);
  await pressLast("Solana Mainnet → Base Mainnet");
  expect((await bridge())[0]).toBe(-100_000n);

  const [before] = await held();
  await type("Enter USDC amount", "2");
  await pressLast("Swap USDC for BTC");
  await says("Swap Successful!");
  expect((await held())[0]).toBe(before - 2_000_000n);
});
