import type { Page } from "playwright-core";
import applications from "../../sandbox/services/card/applications";
import { openApp, type RunningApp } from "../app";
import { pullToRefresh } from "../gestures";
import { signIn } from "../signIn";

const person = "bo@example.com";
let app: RunningApp;
let page: Page;
beforeAll(async () => {
  app = await openApp({ camera: true });
  page = await app.newPhone();
  await signIn(app, page, person);
});
afterAll(() => app.close());

// A toast has a close button too, which comes last.
const press = (name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).first().click();
const field = (name: string) => page.getByRole("textbox", { name, exact: true });
const says = (text: string) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).first().waitFor();

async function choose(box: string | RegExp, option: string) {
  await press(box);
  await page.getByRole("radio", { name: option }).first().click();
  await page.getByRole("radiogroup").waitFor({ state: "detached" });
}

async function findAddress(typed: string, suggestion: RegExp) {
  await press(/^Address line 1/);
  await page.getByRole("searchbox").fill(typed);
  await press(suggestion);
}

async function photograph(opener: string, shutter: string) {
  await press(opener);
  await page.locator("video[aria-busy=false]").waitFor();
  await press(shutter);
  await press("Submit");
}

// The second test uses the card that the first one ends with.

test("Bo applies with his ID and a selfie, is approved and activates the card", async () => {
  await page.goto("/spend");
  await press("Order Zorvi card");
  await choose("Country of Residence", "Australia");
  await choose("Nationality", "Austria");
  await press("Continue");

  await field("First name").fill("Bo");
  await field("Last name").fill("Lind");
  await press("Date of Birth");
  await page.getByRole("dialog").locator("input").fill("1990-03-05");
  await press("Done");
  await choose(/^Country calling code/, "Australia");
  await field("Mobile number").fill("491570156");
  await press("Continue");

  await findAddress("harb", /^12 Harbour Street/);
  await press("Continue");
  await says("Your Occupation and Card Use");

  // He leaves, and the spend tab brings him back to the first open step.
  await press("Close");
  await press(/Order/);
  await choose("Occupation", "Legislators");
  await field("Annual Salary").fill("85000");
  await choose("Card Purpose", "Personal Use");
  await choose("Monthly spend", "Less than $1,000");
  await press("Continue");

  await choose("ID issuing country", "Austria");
  await choose("ID type", "National ID");
  await field("ID number").fill("L01X00T47");
  page.once("dialog", (dialog) => void dialog.accept());
  await press("Continue");

  await photograph("Front of ID card, Take photo", "Take photo");
  await page.waitForURL(/capturedPhotoFront=blob/);
  await photograph("Back of ID card, Take photo", "Take photo");
  await press("Continue");
  await photograph("Take selfie", "Take selfie");
  await press("Submit Application");
  await press("Done");
  await says("Your card is pending approval");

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
  await press("Activate card");
  for (const box of [0, 1, 2, 3]) await page.getByRole("checkbox").nth(box).click();
  await press("Continue");
  await press("Go to my card");
  await says("Available to spend");
});

test("the billing form gets an address from the search and keeps its place in the stack", async () => {
  await press("Settings");
  await press(/^Billing address/);
  await field("Address line 2 (optional)").fill("Flat 3");
  await findAddress("linden", /^7 Lindenstraße/);
  await says("7 Lindenstraße");
  await press("Submit");
  await says("Address updated successfully");

  const update = app.sandbox.requests.find(
    ({ method, path }) => method === "PATCH" && path.endsWith("/card"),
  );
  expect(update?.body).toMatchObject({
    billing: { line2: "Flat 3", city: "Berlin", countryCode: "DE" },
  });
  await press("Back");
  await says("Card control");
});
