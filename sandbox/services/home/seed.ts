import { randomUUID } from "node:crypto";
import { day, hour } from "../../clock";
import type { Notice, NotificationRecord } from "./records";

const notices: Notice[] = [
  {
    type: "SYSTEM",
    title: "This week's Friday Drop is open",
    message: "Join for free, then check in every day and invite friends to collect more entries.",
  },
  { type: "POINTS", title: "You earned 10 points", message: "Daily check-in" },
  {
    type: "AUTHENTICATION",
    title: "New sign-in",
    message: "Your account was opened on a new device. If this wasn't you, contact support.",
  },
  { type: "REFERRAL", title: "A friend has joined", message: "Your invitation was accepted." },
  { type: "POINTS", title: "You earned 50 points", message: "Invite a friend" },
  {
    type: "TASK",
    title: "Missions are waiting",
    message: "Complete a mission in the Earn tab to collect points.",
  },
];

/** More than one page of them, newest first. The newest two are unread. */
export const pastNotices = (now: number): NotificationRecord[] =>
  Array.from({ length: 26 }, (_, n) => ({
    ...notices[n % notices.length]!,
    id: randomUUID(),
    isRead: n > 1,
    createdAt: new Date(now - 3 * hour - 2 * n * day).toISOString(),
  }));
