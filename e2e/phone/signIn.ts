import type { Sandbox } from "../../sandbox/server";
import captcha from "../../sandbox/services/captcha";
import mail from "../../sandbox/services/mail";
import type { Phone } from "./phone";

/** Signs in or up as a person would, checks every screen on the way, and ends on the home tab. */
export async function signIn({ world }: Sandbox, phone: Phone, email: string) {
  const isNew = !world.people.some((person) => person.email === email);
  await phone.sees("Welcome");
  await phone.checkScreen();
  await phone.press("Continue");

  await phone.fill("you@example.com", email);
  await phone.checkScreen();
  await phone.press("Continue");

  // No page runs in the played web view, so the sandbox's captcha service hands out the token directly.
  const webView = await phone.find("captcha", ({ name }) => name === "RNCWebView");
  await phone.emit(webView, "topMessage", { data: world.use(captcha).issue() });

  await phone.sees(`to ${email}`);
  await phone.checkScreen();
  await phone.fill("Verify your email", world.use(mail).codeFor(email));
  await phone.press("Continue");
  if (isNew) await phone.press(/Let.s go/i);
  await phone.reaches("/home");
}
