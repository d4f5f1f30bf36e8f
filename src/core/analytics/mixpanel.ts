import "@/device/random";
import { sleep } from "../async";
import { MIXPANEL_API_URL, MIXPANEL_TOKEN } from "../constants";
import { logger } from "../logger";

const log = logger.child({ service: "mixpanel" });

export type Properties = Record<string, string | string[] | number | boolean | null | undefined>;

interface Message {
  path: "track" | "engage";
  record: object;
}

const batchDelay = 500;
const requestTimeout = 30_000;
const batchSize = 50;
/** While offline, the oldest messages are dropped beyond this limit. */
const maxQueueLength = 1000;

let queue: Message[] = [];
let delivering = false;

function enqueue(message: Message) {
  if (!MIXPANEL_TOKEN) return;
  queue = [...queue, message].slice(-maxQueueLength);
  if (!delivering) void deliver();
}

/** Sends the queue in order. After a failure the rest waits until the next message is queued. */
async function deliver() {
  delivering = true;
  await sleep(batchDelay);
  while (queue[0]) {
    const { path } = queue[0];
    const end = queue.findIndex((message) => message.path !== path);
    const batch = queue.slice(0, Math.min(end < 0 ? queue.length : end, batchSize));
    if (!(await post(path, batch))) break;
    queue = queue.filter((message) => !batch.includes(message));
  }
  delivering = false;
}

/** Returns false when the batch should be retried. Mixpanel drops duplicates by `$insert_id`. */
async function post(path: string, batch: Message[]): Promise<boolean> {
  // A form body spares the browser a CORS preflight request.
  const body = new URLSearchParams({ data: JSON.stringify(batch.map(({ record }) => record)) });
  const headers = { "Content-Type": "application/x-www-form-urlencoded" };
  const controller = new AbortController();
  const timer = setTimeout(() => controller.abort(), requestTimeout);
  try {
    const reply = await fetch(`${MIXPANEL_API_URL}/${path}?verbose=1`, {
      method: "POST",
      headers,
      body: body.toString(),
      signal: controller.signal,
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
