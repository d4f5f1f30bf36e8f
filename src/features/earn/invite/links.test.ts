import { useSandbox } from "@/core/testing/sandbox";
import invitations from "../../../../sandbox/services/invitations";
import signIn from "../../../../sandbox/services/signIn";
import { formatShareLink, inviteLink, referralShareLink } from "./links";

const sandbox = useSandbox();

test.each([
  ["to copy", (code: string) => formatShareLink(code, false)],
  ["for social networks", referralShareLink],
  ["in a text message", inviteLink],
])("the link %s counts the friend who signs up for whoever shared it", async (name, linkTo) => {
  const { people, settled, use } = sandbox.world;
  const { codeOf, usesOf } = use(invitations);
  const ann = people[0]!;
  const before = usesOf(ann);
  const email = `${name.replaceAll(" ", ".")}@example.com`;

  const page = await fetch(linkTo(codeOf(ann)));
  expect(await page.text()).toContain("@ann invites you.");
  const body = new URLSearchParams({ email });
  const kept = await fetch(linkTo(codeOf(ann)), { method: "POST", body });
  expect(await kept.text()).toContain(`/dl/i/${codeOf(ann)}<`);
  use(signIn).signUp(email);
  await settled();
  expect(usesOf(ann)).toBe(before + 1);

  expect((await fetch(linkTo("UNKNOWN"))).status).toBe(404);
});
