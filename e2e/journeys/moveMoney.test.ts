import type { Page } from "playwright-core";
import { walletOf } from "../../sandbox/keys";
import base from "../../sandbox/services/base";
import solana from "../../sandbox/services/solana";
import { openApp, type RunningApp } from "../app";
import { signIn } from "../signIn";

jest.setTimeout(60_000);

let app: RunningApp;
let page: Page;
beforeAll(async () => {
  app = await openApp();
  const { use } = app.sandbox.world;
  await Promise.all([use(base).open(), use(solana).open()]);
  page = await app.newPhone();
  await signIn(app, page);
}, 60_000);
afterAll(() => app.close());

const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
const says = (text: string) => page.getByText(text, { exact: true }).waitFor();

/** What Ann and Bo hold in USDC, in base units, as the chains say. */
async function held() {
  const { people, use } = app.sandbox.world;
  const [ann, bo] = people.map(({ id }) => walletOf(id));
  return Promise.all([
    use(solana).balanceOf(ann!.solana.address, "USDC"),
    use(base).balanceOf(ann!.ethereum.address, "USDC"),
    use(base).balanceOf(bo!.ethereum.address, "USDC"),
  ]);
}

test("what is missing on Base moves there from Solana, and is sent", async () => {
  const [annOnSolana, annOnBase, boOnBase] = await held();
  await page.goto("/account/send");
  await press("Select a token: USDC");
  await page.getByRole("radio", { name: "USDC on Base Sepolia" }).click();
  await page.getByLabel("Send amount").fill("300");
  await page.getByPlaceholder("Enter email or wallet address").fill("bo@example.com");
  await page.getByRole("button", { name: "@bo" }).click();

  await press("Move");
  await says("Moving 50 USD from Solana to Base");
  await page.getByRole("button", { name: "Confirm", exact: true }).dblclick();
  await says("Transfer completed successfully!");
  await press("Dismiss");
  // The fee leaves on top of what was missing, to the unit.
  expect(await held()).toEqual([annOnSolana - 50_005_001n, annOnBase + 50_000_000n, boOnBase]);

  await press("Send");
  await says("Confirm Transfer");
  await press("Confirm");
  await says("Transfer submitted successfully");
  expect((await held())[2]).toBe(boOnBase + 300_000_000n);
});
