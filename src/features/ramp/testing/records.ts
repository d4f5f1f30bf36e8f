import type { OnramperIntent, OnramperIntentStatus } from "../intents/model";

export const hour = 3_600_000;
export const now = new Date(2030, 2, 5, 12).getTime();

/** A purchase that was begun `age` milliseconds ago, with one report of that moment. */
export function intent(
  id: string,
  status: OnramperIntentStatus | null,
  age: number,
): OnramperIntent {
  const time = new Date(now - age).toISOString();
  const webhook = { status, statusDate: time, updatedAt: time, inAmount: 20, outAmount: 19.899 };
  return { id, type: "BUY", createdAt: time, updatedAt: time, webhooks: [webhook] };
}
