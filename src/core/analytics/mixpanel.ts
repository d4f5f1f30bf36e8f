import "@/device/random";
import { sleep } from "../async";
import { MIXPANEL_API_URL, MIXPANEL_TOKEN } from "../constants";
import { logger } from "../logger";

const log = logger.child({ service: "mixpanel" });

export type Properties = Record<string, string | number | boolean | null | undefined>;

interface Message {
  path: "track" | "engage";
  record: object;
}

const gatherFor = 500;
const patience = 30_000;
const batchSize = 50;
/** Without a network the oldest messages make way for new ones. */
const maxWaiting = 1000;

let waiting: Message[] = [];
let delivering = false;

function enqueue(message: Message) {
  if (!MIXPANEL_TOKEN) return;
  waiting = [...waiting, message].slice(-maxWaiting);
  if (!delivering) void deliver();
}

/** Sends what has gathered, in order. What can't be sent now goes with the next message. */
async function deliver() {
  delivering = true;
  await sleep(gatherFor);
  while (waiting[0]) {
    const { path } = waiting[0];
    const end = waiting.findIndex((message) => message.path !== path);
    const batch = waiting.slice(0, Math.min(end < 0 ? waiting.length : end, batchSize));
    if (!(await post(path, batch))) break;
    waiting = waiting.filter((message) => !batch.includes(message));
  }
  delivering = false;
}

/** False when the same messages may be sent again. Each carries an id by which doubles are dropped. */
async function post(path: string, batch: Message[]): Promise<boolean> {
  // Sent as a form, the one kind of body that a browser may post elsewhere without asking first.
  const body = new URLSearchParams({ data: JSON.stringify(batch.map(({ record }) => record)) });
  const headers = { "Content-Type": "application/x-www-form-urlencoded" };
  const hangUp = new AbortController();
  const timer = setTimeout(() => hangUp.abort(), patience);
  try {
    const reply = await fetch(`${MIXPANEL_API_URL}/${path}?verbose=1`, {
      method: "POST",
      headers,
      body: body.toString(),
      signal: hangUp.signal,
    });
    if (reply.status === 429 || reply.status >= 500) return false;
    const answer = await reply.text();
    if (!/"status": ?1\b/.test(answer)) {
      log.warn("Events refused", { path, status: reply.status, answer });
    }
    return true;
  } catch {
    return false;
  } finally {
    clearTimeout(timer);
  }
}

export function track(event: string, properties: Properties) {
  const $insert_id = crypto.randomUUID();
  enqueue({
    path: "track",
    record: { event, properties: { $insert_id, ...properties, token: MIXPANEL_TOKEN } },
  });
}

export function setProfile(userId: string, properties: Properties) {
  enqueue({
    path: "engage",
    record: { $token: MIXPANEL_TOKEN, $distinct_id: userId, $set: properties },
  });
}
