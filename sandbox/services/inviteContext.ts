import { appLink } from "../appLink";
import { escapeHtml, htmlPage } from "../html";
import { ok, Refusal, type Call, type World } from "../world";
import invitations from "./invitations";
import draws from "./luckydraw/draws";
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
 * The web pages behind shared links. A visitor without an account leaves an e-mail address. When
 * that address has signed up, the inviter is credited and the app opens the invitation.
 */
const service = (world: World) => {
  const contexts = new Map<string, InviteContext>();
  const remember = ({ email }: { email: string }, context: InviteContext) =>
    void contexts.set(email, context);

  // A Friday-draw invitation counts only once the newcomer has helped.
  world.events.on("signedUp", ({ person }) => {
    const { sourceType: source, metadata } = contexts.get(person.email) ?? {};
    if (source !== "REFERRAL" && source !== "LUCKY_DRAW") return;
    const inviter =
      source === "REFERRAL"
        ? world.use(invitations).ownerOf(metadata?.originalInviteCode)
        : world
            .use(draws)
            .all()
            .find(({ shareCode }) => shareCode === metadata?.shareCode)?.creator;
    if (inviter) world.events.emit("invitationAccepted", { person, inviter, source });
  });

  function page(call: Call, content = "", title = "You are invited") {
    // The app knows a friend's invitation as "/i/<code>".
    const route = call.path.replace(/^(\/site)?\/(referral|invite)\//, "/i/");
    const path = call.query.size > 0 ? `${route}?${call.query}` : route;
    return htmlPage(
      title,
      `${content}<p><a href="${escapeHtml(appLink(world, `dl${path}`))}">Open in Zorvi</a></p>
<p>In the browser build, open <code>/dl${escapeHtml(path)}</code>.</p>`,
    );
  }

  function keep(call: Call, context: InviteContext) {
    const email = addressOf(new URLSearchParams(call.bytes.toString()).get("email"));
    if (world.people.some((person) => person.email === email)) {
      throw new Refusal(409, "This address already has an account");
    }
    remember({ email }, context);
    return page(call, `<p role="status">Now sign up as ${escapeHtml(email)}.</p>`);
  }

  function friendPage(call: Call) {
    const { username } = world.use(invitations).ownerOf(call.params["code"]);
    return page(call, `<p>@${escapeHtml(username)} invites you.</p>${emailForm}`);
  }

  function keepFriend(call: Call) {
    const originalInviteCode = call.params["code"]!;
    // This refuses an unknown code.
    world.use(invitations).ownerOf(originalInviteCode);
    return keep(call, { sourceType: "REFERRAL", metadata: { originalInviteCode } });
  }

  return {
    remember,
    routes: {
      "GET /fridaydraw/detail/:id": (call: Call) => page(call),
      "GET /fridaydraw/:code": (call: Call) => page(call, emailForm),
      "GET /luckydraw/:code": (call: Call) => page(call, emailForm),
      "GET /send": (call: Call) => page(call, "", "Somebody asks you for money"),
      "GET /referral/:code": friendPage,
      "POST /referral/:code": keepFriend,
      "GET /site/referral/:code": friendPage,
      "POST /site/referral/:code": keepFriend,
      "GET /site/invite/:code": friendPage,
      "POST /site/invite/:code": keepFriend,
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
