import { randomUUID } from "node:crypto";
import { day } from "../../clock";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import campaigns from "../campaigns";
import notifications from "../home/notifications";
import invitations from "../invitations";
import points from "../points";
import { signedIn } from "../session";

/** One direction of a friendship. The app knows a friend by this record's id. */
interface Contact {
  id: string;
  owner: Person;
  friend: Person;
}

/** Who is friends with whom, and the reminders that they send each other. */
const service = (world: World) => {
  const contacts: Contact[] = [];
  const reminders: { contact: Contact; campaignId: string; time: number }[] = [];
  const contactsOf = ({ id }: Person) => contacts.filter(({ owner }) => owner.id === id);
  const friendsOf = (person: Person) => contactsOf(person).map(({ friend }) => friend);

  function connect(one: Person, other: Person) {
    if (friendsOf(one).some(({ id }) => id === other.id)) return;
    contacts.push(
      { id: randomUUID(), owner: one, friend: other },
      { id: randomUUID(), owner: other, friend: one },
    );
  }

  const [ann, bo, mei] = world.people as [Person, Person, Person];
  connect(ann, bo);
  connect(ann, mei);
  world.events.on("invitationAccepted", ({ person, inviter }) => connect(inviter, person));

  const recordOf = ({ id, friend }: Contact) => ({
    id,
    // The record outlives the friend's account.
    connectedUser: world.people.includes(friend)
      ? {
          id: friend.id,
          username: friend.username,
          avatarUrl: friend.avatarUrl,
          stats: {
            availablePoints: world.use(points).availableOf(friend),
            invitationCount: world.use(invitations).usesOf(friend),
          },
        }
      : null,
  });

  function remind(call: Call) {
    const person = signedIn(world, call);
    const { contactId, campaignId } = call.body ?? {};
    const contact = contactsOf(person).find(({ id }) => id === contactId);
    if (!contact) throw new Refusal(404, "Contact not found");
    // This refuses an unknown campaign.
    world.use(campaigns).statusOf(person, campaignId);

    const time = world.clock.now();
    if (reminders.some((earlier) => earlier.contact === contact && time - earlier.time < day)) {
      return { success: false, message: "You have already reminded this friend today" };
    }
    reminders.push({ contact, campaignId, time });
    world.use(notifications).notify(contact.friend, {
      type: "REFERRAL",
      title: `${person.username} needs your help`,
      message: "Finish a task to help open their vault.",
    });
    return { success: true, message: "Reminder sent" };
  }

  return {
    friendsOf,
    reminders: () => reminders,
    routes: {
      "GET /backend/v1/contacts": (call: Call) =>
        ok(contactsOf(signedIn(world, call)).map(recordOf)),
      "POST /backend/v1/social/campaign-reminders": remind,
    },
  };
};

export default service;
