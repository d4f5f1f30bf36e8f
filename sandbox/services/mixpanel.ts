import { day } from "../clock";
import { Reply, type Call, type World } from "../world";

interface TrackedEvent {
  event: string;
  properties: Record<string, unknown>;
}

/** A stand-in for Mixpanel that keeps the events for tests to inspect. */
export default ({ clock }: World) => {
  const events: TrackedEvent[] = [];
  const profiles = new Map<string, Record<string, unknown>>();

  /** Accepts the whole batch, or rejects it with the first record's error. */
  const receive =
    (check: (record: any) => string | undefined, take: (record: any) => void) => (call: Call) => {
      const data = new URLSearchParams(call.bytes.toString()).get("data") ?? "[]";
      const records = JSON.parse(data) as unknown[];
      const error = records.map(check).find(Boolean);
      if (error) return new Reply(400, { status: 0, error });
      records.forEach(take);
      return { status: 1, error: null };
    };

  return {
    events,
    profiles,
    routes: {
      "POST /mixpanel/track": receive(
        ({ event, properties }) => {
          if (!event) return "event missing";
          if (!properties?.token) return "token missing";
          return properties.time ? undefined : "time missing";
        },
        (record: TrackedEvent) => {
          const { $insert_id: id, time } = record.properties;
          // It has accepted an old event by now, and drops it without a word.
          if (clock.now() - Number(time) > 5 * day) return;
          if (!events.some(({ properties }) => properties["$insert_id"] === id))
            events.push(record);
        },
      ),
      "POST /mixpanel/engage": receive(
        ({ $token, $distinct_id }) => ($token && $distinct_id ? undefined : "token or id missing"),
        ({ $distinct_id, $set }) =>
          profiles.set($distinct_id, { ...profiles.get($distinct_id), ...$set }),
      ),
    },
  };
};
