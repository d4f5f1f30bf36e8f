import type { Page } from "playwright-core";
import applications from "../../sandbox/services/card/applications";
import { openApp, type RunningApp } from "../app";
import { pullToRefresh } from "../gestures";
import { screenOf } from "../screen";
import { signIn } from "../signIn";
import { activateCard, enterPersonalDetails, findAddress, finishApplication } from "../steps/card";

const person = "bo@example.com";
let app: RunningApp;
let page: Page;
beforeAll(async () => {
  app = await openApp({ camera: true });
  page = await app.newPhone();
  await signIn(app, page, person);
});
afterAll(() => app.close());

const { field, pressFirst, says } = screenOf(() => page);

// The second test uses the card that the first one ends with.

test("Bo applies with his ID and a selfie, is approved and activates the card", async () => {
  await page.goto("/spend");
  await enterPersonalDetails(page, "Bo", "Lind");

  // He leaves, and the spend tab brings him back to the first open step.
  await pressFirst("Close");
  await pressFirst(/Order/);
  await finishApplication(page);

  const backend = app.sandbox.world.use(applications);
  const bo = app.sandbox.world.people[1]!;
  expect(backend.applicationOf(bo)).toMatchObject({
    birthDate: "1990-03-05",
    phoneCountryCode: "61",
    address: { line1: "12 Harbour Street", region: "NSW", postalCode: "2000", countryCode: "AU" },
    occupation: "11-1031",
    annualSalary: "85000",
    uploadedDocuments: ["idCard-front", "idCard-back", "selfie-front"],
  });
  expect(backend.uploadsOf(bo).map(({ fields }) => fields.countryCode)).toEqual([
    "AT",
    "AT",
    undefined,
  ]);
  const stored = await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]));
  expect(stored).not.toMatch(/L01X00T47|data:image/);

  await app.sandbox.control("Decide a card application", { person, decision: "approved" });
  await pullToRefresh(page);
  await activateCard(page);
  await pressFirst("Go to my card");
  await says("Available to spend");
});

test("the billing form gets an address from the search and keeps its place in the stack", async () => {
  await pressFirst("Settings");
  await pressFirst(/^Billing address/);
  await field("Address line 2 (optional)").fill("Flat 3");
  await findAddress(page, "linden", /^7 Lindenstraße/);
  await says("7 Lindenstraße");
  await pressFirst("Submit");
  await says("Address updated successfully");

  const update = app.sandbox.requests.find(
    ({ method, path }) => method === "PATCH" && path.endsWith("/card"),
  );
  expect(update?.body).toMatchObject({
    billing: { line2: "Flat 3", city: "Berlin", countryCode: "DE" },
  });
  await pressFirst("Back");
  await says("Card control");
});
