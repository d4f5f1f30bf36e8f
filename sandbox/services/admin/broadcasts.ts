import { randomUUID } from "node:crypto";
import { day } from "../../clock";
import { action, PERSON } from "../../control/actions";
import { numberedPage } from "../../paging";
import { ok, Refusal, type Call, type World } from "../../world";
import { iso, lazily } from "../ambassador/records";
import notifications from "../home/notifications";
import { signedInAdmin } from "../session";

/** One delivery takes this long, so that the counters can be seen rising. */
export const DELIVERY_TIME = 2000;

const inboxTypes = {
  general: "GENERAL",
  promotion: "GENERAL",
  system: "SYSTEM",
  alert: "SYSTEM",
} as const;

type Text = { en: string; zh?: string; "zh-TW"?: string };

interface Content {
  title: Text;
  message: Text;
  type: keyof typeof inboxTypes;
  startAt: string;
  expiresAt?: string;
  actionButtonText?: Text;
  actionPayloadUrl?: string;
  targetEmails?: string[];
  excludedUserFlagTypes?: string[];
}

interface Broadcast {
  id: string;
  content: Content;
  status: "READY" | "PENDING" | "COMPLETED" | "CANCELLED";
  savedAt: number;
  /** The recipients' addresses, fixed when sending begins. */
  targets: string[];
  processedCount: number;
  failedCount: number;
  startedAt?: number;
  completedAt?: number;
}

const isText = (value: any) => typeof value?.en === "string" && value.en.trim() !== "";
const isTime = (value: unknown) => typeof value === "string" && !Number.isNaN(Date.parse(value));
const isListOf = (pattern: RegExp) => (value: unknown) =>
  Array.isArray(value) && value.every((item) => typeof item === "string" && pattern.test(item));

const rules: Record<keyof Content, [(value: any) => boolean, string]> = {
  title: [isText, "needs an English text"],
  message: [isText, "needs an English text"],
  type: [(value) => Object.hasOwn(inboxTypes, value), "is unknown"],
  startAt: [isTime, "must be an ISO 8601 time"],
  expiresAt: [isTime, "must be an ISO 8601 time"],
  actionButtonText: [isText, "needs an English text"],
  actionPayloadUrl: [(value) => typeof value === "string", "must be a text"],
  targetEmails: [isListOf(/^\S+@\S+$/), "must be a list of e-mail addresses"],
  excludedUserFlagTypes: [isListOf(/^BOT$/), "must be a list of user flags"],
};
const required = ["title", "message", "type", "startAt"];

/** Whatever the body leaves out keeps its earlier value. */
function contentOf(body: object | undefined, earlier?: Content): Content {
  const merged: Record<string, unknown> = { ...earlier, ...body };
  const content: Record<string, unknown> = {};
  for (const [field, [isValid, complaint]] of Object.entries(rules)) {
    if (merged[field] === undefined && !required.includes(field)) continue;
    if (!isValid(merged[field])) throw new Refusal(400, `${field} ${complaint}`);
    content[field] = merged[field];
  }
  return content as unknown as Content;
}

const recordOf = ({ content, targets, savedAt: _savedAt, ...broadcast }: Broadcast) => ({
  ...content,
  ...broadcast,
  totalTargets: targets.length,
  startedAt: iso(broadcast.startedAt),
  completedAt: iso(broadcast.completedAt),
});

function pastBroadcast(now: number): Broadcast {
  const startedAt = now - 9 * day;
  const targets = Array.from({ length: 1284 }, (_, index) => `user${index}@example.org`);
  return {
    id: "broadcast-1",
    content: {
      title: { en: "This week's draw is open", zh: "本周抽奖已开始", "zh-TW": "本週抽獎已開始" },
      message: { en: "Join before Friday and complete tasks for more entries." },
      type: "promotion",
      startAt: iso(startedAt)!,
      actionButtonText: { en: "Join" },
      actionPayloadUrl: "/fridaydraw",
      excludedUserFlagTypes: ["BOT"],
    },
    status: "COMPLETED",
    savedAt: startedAt,
    targets,
    processedCount: targets.length,
    failedCount: 3,
    startedAt,
    completedAt: startedAt + targets.length * DELIVERY_TIME,
  };
}

/** Notifications that staff write once and the clock delivers to many inboxes. */
const service = (world: World) => {
  const all = lazily(() => [pastBroadcast(world.clock.now())]);
  const unfinished = new Set<Broadcast>();
  const bots = new Set<string>();

  function targetsOf({ targetEmails, excludedUserFlagTypes }: Content) {
    const emails = targetEmails?.length ? targetEmails : world.people.map(({ email }) => email);
    return [...new Set(emails.map((email) => email.toLowerCase()))].filter(
      (email) => !(excludedUserFlagTypes?.includes("BOT") && bots.has(email)),
    );
  }

  /** False for an address without an account, and after the expiry. */
  function deliver({ id, content }: Broadcast, email: string, at: number) {
    const { title, message, type, expiresAt, actionButtonText, actionPayloadUrl } = content;
    const person = world.people.find((one) => one.email.toLowerCase() === email);
    if (!person || (expiresAt && at >= Date.parse(expiresAt))) return false;
    world.use(notifications).notify(person, {
      type: inboxTypes[type],
      title: title.en,
      message: message.en,
      metadata: { broadcastId: id, actionButtonText: actionButtonText?.en, actionPayloadUrl },
    });
    return true;
  }

  function advance(broadcast: Broadcast, now: number) {
    const start = Math.max(Date.parse(broadcast.content.startAt), broadcast.savedAt);
    if (now < start) return;
    if (broadcast.status === "READY") {
      const targets = targetsOf(broadcast.content);
      Object.assign(broadcast, { status: "PENDING", startedAt: start, targets });
    }
    for (const email of broadcast.targets.slice(broadcast.processedCount)) {
      const at = start + (broadcast.processedCount + 1) * DELIVERY_TIME;
      if (at > now) return;
      if (!deliver(broadcast, email, at)) broadcast.failedCount++;
      broadcast.processedCount++;
    }
    broadcast.status = "COMPLETED";
    broadcast.completedAt = start + broadcast.targets.length * DELIVERY_TIME;
    unfinished.delete(broadcast);
  }

  function find(call: Call) {
    signedInAdmin(world, call);
    const broadcast = all().find(({ id }) => id === call.params["id"]);
    if (!broadcast) throw new Refusal(404, "Broadcast not found");
    return broadcast;
  }

  return {
    all,

    /** Any request may read an inbox, so the deliveries that are due come first. */
    before() {
      for (const broadcast of unfinished) advance(broadcast, world.clock.now());
      return undefined;
    },

    controls: {
      title: "Broadcasts",
      actions: [
        action("Flag as a bot", { person: PERSON }, ({ person }) => void bots.add(person.email)),
      ],
    },

    routes: {
      "GET /backend/v1/admin/notifications/broadcasts": (call: Call) => {
        signedInAdmin(world, call);
        const status = call.query.get("status");
        const found = all().filter((one) => !status || one.status === status);
        return ok(numberedPage(found.map(recordOf), call.query));
      },

      "POST /backend/v1/admin/notifications/broadcasts": (call: Call) => {
        signedInAdmin(world, call);
        const broadcast: Broadcast = {
          id: randomUUID(),
          content: contentOf(call.body),
          status: "READY",
          savedAt: world.clock.now(),
          targets: [],
          processedCount: 0,
          failedCount: 0,
        };
        all().unshift(broadcast);
        unfinished.add(broadcast);
        return ok(recordOf(broadcast));
      },

      "GET /backend/v1/admin/notifications/broadcasts/:id": (call: Call) =>
        ok(recordOf(find(call))),

      "PATCH /backend/v1/admin/notifications/broadcasts/:id": (call: Call) => {
        const broadcast = find(call);
        if (broadcast.status !== "READY") {
          throw new Refusal(409, "Only a READY broadcast can be edited");
        }
        broadcast.content = contentOf(call.body, broadcast.content);
        broadcast.savedAt = world.clock.now();
        return ok(recordOf(broadcast));
      },

      "PUT /backend/v1/admin/notifications/broadcasts/:id/cancel": (call: Call) => {
        const broadcast = find(call);
        if (!unfinished.delete(broadcast)) {
          throw new Refusal(409, `The broadcast is already ${broadcast.status}`);
        }
        broadcast.status = "CANCELLED";
        return ok(recordOf(broadcast));
      },
    },
  };
};

export default service;
