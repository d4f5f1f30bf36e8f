import { randomUUID } from "node:crypto";
import { escapeHtml, htmlPage } from "../html";
import { Reply, type Call, type World } from "../world";

/** The app as it is registered at X; settings/sandbox.env names the client too. */
const client = {
  id: "sandbox-x-client",
  name: "Zorvi",
  redirects: [/^divozodu(\.\w+)?:\/\/\/$/, /^http:\/\/localhost:\d+\/$/],
};

const scopes: Record<string, string> = {
  "tweet.read": "See posts that you can see",
  "users.read": "See your profile",
  "follows.read": "See whom you follow",
  "follows.write": "Follow people for you",
  "offline.access": "Stay connected until you end it",
};

/** A stand-in for X: the OAuth consent page, and placeholders for its other pages. */
const service = (_world: World) => {
  /** The request's redirect URI, if it is registered for this client. */
  function redirectOf({ query }: Call) {
    const redirect = query.get("redirect_uri") ?? "";
    const known = client.redirects.some((allowed) => allowed.test(redirect));
    return query.get("client_id") === client.id && known ? redirect : undefined;
  }

  function oauthError({ query }: Call) {
    if (query.get("response_type") !== "code") return "unsupported_response_type";
    const wanted = (query.get("scope") ?? "").split(" ");
    if (!wanted.every((scope) => Object.hasOwn(scopes, scope))) return "invalid_scope";
    const hashed = /^[\w-]{43}$/.test(query.get("code_challenge") ?? "");
    const proven = hashed && query.get("code_challenge_method") === "S256";
    return proven && query.get("state") ? undefined : "invalid_request";
  }

  const answer = ({ query }: Call, redirect: string, outcome: Record<string, string>) => {
    const words = new URLSearchParams({ ...outcome, state: query.get("state") ?? "" });
    return new Reply(302, undefined, { location: `${redirect}?${words.toString()}` });
  };

  const wrong = () =>
    htmlPage("Something went wrong", "<p>You weren't able to give access.</p>", 400);

  return {
    routes: {
      "GET /x/i/oauth2/authorize": (call: Call) => {
        const redirect = redirectOf(call);
        if (!redirect) return wrong();
        const error = oauthError(call);
        if (error) return answer(call, redirect, { error });
        const wanted = call.query.get("scope")!.split(" ");
        return htmlPage(
          `${client.name} wants to access your account`,
          `<ul>${wanted.map((scope) => `<li>${scopes[scope]}</li>`).join("")}</ul>
<form method="post">
<button name="decision" value="allow">Authorize app</button>
<button name="decision" value="refuse">Cancel</button>
</form>`,
        );
      },
      "POST /x/i/oauth2/authorize": (call: Call) => {
        const redirect = redirectOf(call);
        if (!redirect) return wrong();
        const error = oauthError(call);
        if (error) return answer(call, redirect, { error });
        if (new URLSearchParams(call.bytes.toString()).get("decision") !== "allow") {
          return answer(call, redirect, { error: "access_denied" });
        }
        return answer(call, redirect, { code: randomUUID() });
      },
      "GET /x/*": ({ path, query }: Call) =>
        htmlPage(
          "X",
          `<p>${escapeHtml(path.slice(2))}</p><p>${escapeHtml([...query.values()].join(" "))}</p>`,
        ),
    },
  };
};

export default service;
