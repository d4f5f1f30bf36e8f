import { action, PERSON } from "../../control/actions";
import { escapeHtml, htmlPage } from "../../html";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import type { Ambassador } from "./records";
import { inviteCodeFor, seeded } from "./seed";

/** Who is an ambassador. Of the people who can sign in, a new world has only Bo. */
const service = (world: World) => {
  const { programme } = world.use(seeded);
  const all = () => programme().ambassadors;

  /** Also finds a revoked ambassador. */
  const ambassadorOf = ({ id }: Person) => all().find(({ person }) => person.id === id);
  const isAmbassador = (person: Person) => ambassadorOf(person)?.isActive ?? false;
  const withCode = (code: string) =>
    all().find(({ inviteCode }) => inviteCode.toLowerCase() === code.toLowerCase());

  function freeCodeFor(person: Person) {
    let code = inviteCodeFor(person);
    for (let n = 2; (withCode(code)?.person ?? person) !== person; n++) {
      code = `${inviteCodeFor(person)}${n}`;
    }
    return code;
  }

  function appoint(person: Person, inviteCode = freeCodeFor(person)): Ambassador {
    const known = ambassadorOf(person);
    if (known) return Object.assign(known, { isActive: true });
    all().push({ person, inviteCode, since: world.clock.now(), isActive: true, linkClicks: [] });
    return all().at(-1)!;
  }

  function find(person: Person) {
    const ambassador = ambassadorOf(person);
    if (!ambassador) throw new Refusal(404, "Ambassador profile not found");
    return ambassador;
  }

  function findByCode(code: string) {
    const ambassador = withCode(code);
    if (!ambassador?.isActive) throw new Refusal(404, "Invite code not found");
    return ambassador;
  }

  const revoke = (person: Person) => void (find(person).isActive = false);

  function profileOf(person: Person) {
    const { isActive, inviteCode } = find(person);
    const referralCount = programme().referrals.filter(
      ({ referrer, source }) => referrer === person && source === "AMBASSADOR",
    ).length;
    return { isAmbassador: isActive, inviteCode, referralCount };
  }

  return {
    all,
    ambassadorOf,
    isAmbassador,
    appoint,
    revoke,
    findByCode,
    profileOf,
    /** The caller's record, or 404 for a user who never was an ambassador. */
    caller: (call: Call) => find(signedIn(world, call)),

    controls: {
      title: "Creators",
      status: () =>
        world.people
          .filter(isAmbassador)
          .map((person) => `${person.email} has the invite code ${find(person).inviteCode}.`),
      actions: [
        action("Make a creator", { person: PERSON }, ({ person }) => void appoint(person)),
        action("Revoke a creator", { person: PERSON }, ({ person }) => revoke(person)),
      ],
    },

    routes: {
      "GET /backend/v1/ambassador/profile/me": (call: Call) => ok(profileOf(signedIn(world, call))),

      "PUT /backend/v1/ambassador/profile/me/invite-code": (call: Call) => {
        const person = signedIn(world, call);
        find(person).inviteCode = freeCodeFor(person);
        return ok(profileOf(person));
      },

      "GET /backend/v1/ambassador/invite-codes/:code": (call: Call) => {
        signedIn(world, call);
        const { inviteCode, person } = findByCode(call.params["code"]!);
        return ok({ inviteCode, ambassadorUsername: person.username });
      },

      "GET /join/:code": ({ params }: Call) => {
        const { linkClicks, person } = findByCode(params["code"]!);
        linkClicks.push(world.clock.now());
        return htmlPage(
          "Join a creator on Zorvi",
          `<p>Paste this link under Settings, Referrer to join @${escapeHtml(person.username)}.</p>`,
        );
      },
    },
  };
};

export default service;
