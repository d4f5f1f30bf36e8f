import type { Page } from "playwright-core";
import type { RunningApp } from "../app";
import { openAnnsPhone } from "../money";

const screens = {
  tabs: { address: "/home", truth: ["Hi, ann", "$350.00", "Earn"] },
  list: { address: "/friends", truth: ["mei"] },
  detail: { address: "/luckydraw/ann-instant", truth: ["25 USDC"] },
};
const emptyClaims = /\$0\.00|n't have any|not found|no .* yet/i;

const textOf = (page: Page) => page.evaluate(() => document.body.innerText);

let app: RunningApp;
let page: Page;
beforeAll(async () => void ({ app, page } = await openAnnsPhone()));
afterAll(() => app.close());

test("screens that open during an outage claim nothing, and come back by themselves", async () => {
  app.sandbox.fault({ path: "*", status: 502, times: Infinity });
  const pages = await Promise.all(
    Object.values(screens).map(async (screen) => {
      // Tabs of one browser share the sign-in.
      const tab = await page.context().newPage();
      await tab.goto(screen.address);
      return { ...screen, tab };
    }),
  );
  await page.close();

  // By then the first attempts have failed, and some later ones.
  await pages[0]!.tab.waitForTimeout(14_000);
  const claims = await Promise.all(
    pages.map(async ({ tab }) => emptyClaims.exec(await textOf(tab))),
  );
  expect(claims).toEqual(pages.map(() => null));

  app.sandbox.clearFaults();
  await Promise.all(
    pages.flatMap(({ tab, truth }) =>
      truth.map((words) => tab.getByText(words).filter({ visible: true }).first().waitFor()),
    ),
  );
});
