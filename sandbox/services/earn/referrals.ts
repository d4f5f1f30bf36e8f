import { action, PERSON } from "../../control/actions";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import campaigns from "../campaigns";
import points from "../points";
import { signedIn } from "../session";
import signIn from "../signIn";

const signUpPoints = 500;
const names = [
  "noor",
  "jonas",
  "lucia",
  "kenji",
  "zoe",
  "tariq",
  "ingrid",
  "mateo",
  "aiko",
  "femi",
];

/** What an invitation earns: points at the sign-up, and a step towards the inviter's next vault. */
const service = (world: World) => {
  const { record, friendsCampaign } = world.use(campaigns);
  /** By the id of the invited person. */
  const referrals = new Map<string, { inviter: Person; hasQualified: boolean }>();

  world.events.on("invitationAccepted", ({ person, inviter, source }) => {
    if (referrals.has(person.id)) return;
    referrals.set(person.id, { inviter, hasQualified: false });
    // The draws reward their invitations themselves.
    if (source !== "REFERRAL") return;
    world.use(points).award(inviter, signUpPoints, "Invite a friend");
    world.use(points).award(person, signUpPoints, "Join by invitation");
  });

  world.events.on("campaignCompleted", ({ person, campaignId }) => {
    const referral = referrals.get(person.id);
    if (!referral || referral.hasQualified || campaignId === friendsCampaign) return;
    referral.hasQualified = true;
    record(referral.inviter, friendsCampaign);
  });

  let signUps = 0;
  function signUpFriend(inviter: Person, qualifies: boolean) {
    const round = Math.floor(signUps / names.length) || "";
    const email = `${names[signUps++ % names.length]}${round}@friends.example.com`;
    const person = world.use(signIn).signUp(email);
    world.events.emit("invitationAccepted", { person, inviter, source: "REFERRAL" });
    if (qualifies) record(person, "setup-profile-campaign");
    return email;
  }

  return {
    routes: {
      "POST /backend/v1/points/campaigns/complete-test": (call: Call) => {
        record(signedIn(world, call), call.body?.campaignId);
        return ok();
      },
    },
    controls: {
      title: "Invitations",
      actions: [
        action(
          "A friend signs up by invitation",
          { inviter: PERSON, friends: "3", qualifies: ["yes", "no"] },
          ({ inviter, friends, qualifies }) => {
            const length = Number(friends);
            if (!Number.isInteger(length) || length < 1 || length > 100) {
              throw new Refusal(400, "friends must be a whole number from 1 to 100");
            }
            const emails = Array.from({ length }, () => signUpFriend(inviter, qualifies === "yes"));
            return `Signed up: ${emails.join(", ")}. A friend qualifies by finishing a task.`;
          },
        ),
      ],
    },
  };
};

export default service;
