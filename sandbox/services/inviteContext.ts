import { appLink } from "../appLink";
import { escapeHtml, htmlPage } from "../html";
import { ok, Refusal, type Call, type World } from "../world";
import { signedIn } from "./session";
import { addressOf } from "./signIn";

export interface InviteContext {
  sourceType: "FRIDAY_DRAW" | "LUCKY_DRAW" | "REFERRAL";
  metadata: { originalInviteCode?: string; shareCode?: string };
}

const emailForm = `<form method="post">
<label>New to Zorvi? Your email <input name="email" type="email" required style="width: 16rem"></label>
<button>Keep my invitation</button></form>`;

/**
 * The web pages behind shared draw links. A visitor without an account leaves an e-mail address, and
 * the app opens the invitation when that address has signed up.
 */
const service = (world: World) => {
  const contexts = new Map<string, InviteContext>();
  const remember = ({ email }: { email: string }, context: InviteContext) =>
    void contexts.set(email, context);

  const page = ({ path }: Call, content = "") =>
    htmlPage(
      "You are invited",
      `${content}<p><a href="${escapeHtml(appLink(world, `dl${path}`))}">Open in Zorvi</a></p>
<p>In the browser build, open <code>/dl${escapeHtml(path)}</code>.</p>`,
    );

  function keep(call: Call, context: InviteContext) {
    const email = addressOf(new URLSearchParams(call.bytes.toString()).get("email"));
    if (world.people.some((person) => person.email === email)) {
      throw new Refusal(409, "This address already has an account");
    }
    remember({ email }, context);
    return page(call, `<p role="status">Now sign up as ${escapeHtml(email)}.</p>`);
  }

  return {
    remember,
    routes: {
      "GET /fridaydraw/detail/:id": (call: Call) => page(call),
      "GET /fridaydraw/:code": (call: Call) => page(call, emailForm),
      "GET /luckydraw/:code": (call: Call) => page(call, emailForm),
      "POST /fridaydraw/:code": (call: Call) =>
        keep(call, {
          sourceType: "FRIDAY_DRAW",
          metadata: { originalInviteCode: call.params["code"]! },
        }),
      "POST /luckydraw/:code": (call: Call) =>
        keep(call, { sourceType: "LUCKY_DRAW", metadata: { shareCode: call.params["code"]! } }),
      "GET /backend/v1/universal-referrals/me/invite-context": (call: Call) => {
        const context = contexts.get(signedIn(world, call).email);
        return ok({ hasInviteContext: context !== undefined, ...context });
      },
    },
  };
};

export default service;
