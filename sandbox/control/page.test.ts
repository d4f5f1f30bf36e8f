import { startSandbox, type Sandbox } from "../server";
import mail from "../services/mail";
import prices from "../services/prices";
import session from "../services/session";

let sandbox: Sandbox;
beforeAll(async () => void (sandbox = await startSandbox()));
afterAll(() => sandbox.close());

async function submit(label: string, values: Record<string, string>) {
  const url = `${sandbox.url}/control/actions/${encodeURIComponent(label)}`;
  return (await fetch(url, { method: "POST", body: new URLSearchParams(values) })).text();
}

test("the page lists the people and the mail, escaped", async () => {
  sandbox.world.use(mail).send({ to: "<b>@example.com", subject: "Code", code: "123456" });
  const page = await (await fetch(`${sandbox.url}/control`)).text();
  expect(page).toContain("sam@team.example.com");
  expect(page).toContain("123456");
  expect(page).not.toContain("<b>");
});

test("a form runs its action and shows a refusal", async () => {
  expect(await submit("Set the price", { asset: "SOL", dollars: "99" })).toContain("Done.");
  expect(await submit("Set the price", { asset: "SOL", dollars: "-1" })).toContain("Failed.");
  expect(await submit("Set the price", { asset: "NONE", dollars: "1" })).toContain("Failed.");
  expect(sandbox.world.use(prices).priceOf("SOL")).toBe("99");
});

test("a device that keeps its own time stays signed in when the page advances the clock", async () => {
  const { accessToken } = sandbox.world.use(session).signIn(sandbox.world.people[0]!);
  await submit("Advance the clock", { by: "7", unit: "days" });
  const headers = { authorization: `Bearer ${accessToken}` };
  expect((await fetch(`${sandbox.url}/backend/v1/points/balance`, { headers })).status).toBe(200);
});

test("no two actions share a label", () => {
  const actions = sandbox.world.services().flatMap(({ controls }) => controls?.actions ?? []);
  const labels = actions.map(({ label }) => label);
  expect(labels).toEqual([...new Set(labels)]);
});

test("every page and picture that the settings name answers", async () => {
  const links = Object.values<string | undefined>(process.env).filter((value) =>
    /^http:\/\/localhost:4400\/(site|avatars|pictures)/.test(value ?? ""),
  );
  expect(links.length).toBeGreaterThan(10);
  for (const link of links) {
    const { status } = await fetch(link!.replace("http://localhost:4400", sandbox.url));
    expect([link, status]).toEqual([link, 200]);
  }
});
