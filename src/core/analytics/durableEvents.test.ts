import * as keyValueStore from "@/device/keyValueStore";
import { day } from "../../../sandbox/clock";
import type { Fault } from "../../../sandbox/faults";
import mixpanel from "../../../sandbox/services/mixpanel";
import { AsyncStorageKey } from "../storageKeys";
import { useSandbox } from "../testing/sandbox";
import { deliverDurableEvents, storeDurableEvent } from "./durableEvents";

const sandbox = useSandbox();
const path = "/mixpanel/track";
const arrived = (name: string) =>
  sandbox.world.use(mixpanel).events.filter(({ event }) => event === name);
const stored = () => keyValueStore.getItem(AsyncStorageKey.DurableEvents);

test.each<[string, Partial<Fault>]>([
  ["a lost request", { drop: "request" }],
  ["a lost reply", { drop: "reply" }],
  ["an outage", { status: 503 }],
  ["a refusal", { status: 400, body: { status: 0, error: "token missing" } }],
  ["a hotspot's login page", { status: 200, body: "<html>" }],
])("after %s the event is kept, and later arrives once", async (name, fault) => {
  sandbox.fault({ path, times: 2, ...fault });
  await storeDurableEvent(name, { user_id: "ann" });
  await deliverDurableEvents();
  expect(await stored()).toContain(name);

  await deliverDurableEvents();
  expect(arrived(name)).toHaveLength(1);
  expect(await stored()).toBeNull();
});

test("an event that waited for a week gets a time that Mixpanel still takes", async () => {
  const now = Date.now();
  const properties = { $insert_id: "old", time: now - 7 * day };
  await keyValueStore.setItem(
    AsyncStorageKey.DurableEvents,
    JSON.stringify([{ event: "old", properties }]),
  );
  await deliverDurableEvents();
  expect(arrived("old")[0]?.properties["time"]).toBeGreaterThanOrEqual(now);
});

test("an event of a phone whose clock is a week slow arrives", async () => {
  sandbox.world.clock.advance(7 * day);
  await storeDurableEvent("slow", { user_id: "ann" });
  await deliverDurableEvents();
  sandbox.world.clock.set(Date.now());
  expect(arrived("slow")).toHaveLength(1);
});
