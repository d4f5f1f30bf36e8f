import { randomUUID } from "node:crypto";
import { action, PERSON } from "../../control/actions";
import { cursorPage } from "../../paging";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import { noticeTypes, type Notice, type NotificationRecord } from "./records";
import { pastNotices } from "./seed";
import { dollars, drawNames, tokenName, tokens, usdcAmount } from "./wording";

/** Everybody's in-app inbox. */
const service = (world: World) => {
  const started = world.clock.now();
  const seeded = new Set(world.people.map(({ id }) => id));
  const inboxes = new Map<string, NotificationRecord[]>();

  /** Newest first. */
  function inboxOf({ id }: Person) {
    const inbox = inboxes.get(id) ?? (seeded.has(id) ? pastNotices(started) : []);
    inboxes.set(id, inbox);
    return inbox;
  }

  const unreadOf = (person: Person) => inboxOf(person).filter(({ isRead }) => !isRead);

  function notify(person: Person, notice: Notice) {
    const createdAt = new Date(world.clock.now()).toISOString();
    const record: NotificationRecord = { ...notice, id: randomUUID(), isRead: false, createdAt };
    inboxOf(person).unshift(record);
    return record;
  }

  function markRead(records: NotificationRecord[]) {
    for (const record of records) record.isRead = true;
    return ok({ count: records.length });
  }

  const notifyGeneral = (person: Person, title: string, message: string) =>
    notify(person, { type: "GENERAL", title, message });

  const { on } = world.events;
  on("signedUp", ({ person }) =>
    notify(person, {
      type: "SYSTEM",
      title: "Welcome to Zorvi",
      message: "Add money to start saving, sending and spending.",
    }),
  );
  on("pointsAwarded", ({ person, points, reason }) =>
    notify(person, {
      type: "POINTS",
      title: `You earned ${points} points`,
      message: reason,
      metadata: { points },
    }),
  );
  on("moneyReceived", ({ person, symbol, amount }) =>
    notifyGeneral(
      person,
      "Money received",
      `${tokens(amount, symbol)} has arrived in your account.`,
    ),
  );
  on("swapMade", ({ person, fromSymbol, toSymbol, usdc }) =>
    notifyGeneral(
      person,
      "Swap completed",
      `You swapped ${dollars(usdc)} of ${tokenName(fromSymbol)} for ${tokenName(toSymbol)}.`,
    ),
  );
  on("growthDeposit", ({ person, usdc }) =>
    notifyGeneral(person, "Deposit completed", `${dollars(usdc)} is now in your Growth Account.`),
  );
  on("cardActivated", ({ person }) =>
    notifyGeneral(person, "Your card is active", "Top it up to start spending."),
  );
  on("cardPurchase", ({ person, usdc, merchant }) =>
    notifyGeneral(person, "Card payment", `You paid ${dollars(usdc)} at ${merchant}.`),
  );
  on("rampSale", ({ person, usdc }) =>
    notifyGeneral(person, "Cash-out completed", `You sold ${usdcAmount(usdc)} USDC.`),
  );
  on("prizeWon", ({ person, source, id, symbol, amount }) =>
    notify(person, {
      type: "ACHIEVEMENT",
      title: `You won ${tokens(amount, symbol)}`,
      message: `Your ${drawNames[source]} prize goes straight to your account.`,
      metadata: { source, id },
    }),
  );
  on("invitationAccepted", ({ person, inviter }) =>
    notify(inviter, {
      type: "REFERRAL",
      title: "A friend has joined",
      message: `${person.username || "Your friend"} accepted your invitation.`,
    }),
  );

  return {
    notify,
    inboxOf,
    controls: {
      title: "Notifications",
      actions: [
        action(
          "Send a notification",
          { person: PERSON, type: [...noticeTypes], title: "Hello", message: "This is a test." },
          ({ person, type, title, message }) =>
            void notify(person, { type: type as Notice["type"], title, message }),
        ),
      ],
    },
    routes: {
      "GET /backend/v1/notifications": (call: Call) => {
        const person = signedIn(world, call);
        const all = call.query.get("unreadOnly") === "true" ? unreadOf(person) : inboxOf(person);
        const { items, hasMore, nextCursor } = cursorPage(all, call.query);
        return { data: items, hasMore, nextCursor };
      },
      "GET /backend/v1/notifications/unread-count": (call: Call) => ({
        unreadCount: unreadOf(signedIn(world, call)).length,
      }),
      "PATCH /backend/v1/notifications/mark-read": (call: Call) => {
        const unread = unreadOf(signedIn(world, call));
        const ids: unknown = call.body?.notificationIds;
        if (!Array.isArray(ids) || ids.length === 0 || ids.some((id) => typeof id !== "string")) {
          throw new Refusal(400, "notificationIds must be a list of ids");
        }
        return markRead(unread.filter(({ id }) => ids.includes(id)));
      },
      "PATCH /backend/v1/notifications/mark-all-read": (call: Call) =>
        markRead(unreadOf(signedIn(world, call))),
    },
  };
};

export default service;
