export interface Person {
  id: string;
  email: string;
  username: string;
  firstName: string;
  lastName: string;
  avatarUrl: string | null;
  roles: string[];
  /** Others can't find them by their e-mail address. */
  emailSearchDisabled?: boolean;
}

/** The people of a new world. Features seed their own records for them. */
export const people: Person[] = [
  {
    id: "8f14e45f-0001-4000-8000-000000000001",
    email: "ann@example.com",
    username: "ann",
    firstName: "Ann",
    lastName: "Lee",
    avatarUrl: null,
    roles: ["USER"],
  },
  {
    id: "8f14e45f-0002-4000-8000-000000000002",
    email: "bo@example.com",
    username: "bo",
    firstName: "Bo",
    lastName: "Larsen",
    avatarUrl: null,
    roles: ["USER"],
  },
  {
    id: "8f14e45f-0003-4000-8000-000000000003",
    email: "admin@example.com",
    username: "mei",
    firstName: "美玲",
    lastName: "陳",
    avatarUrl: null,
    roles: ["USER", "ADMIN"],
  },
  {
    id: "8f14e45f-0004-4000-8000-000000000004",
    email: "sam@team.example.com",
    username: "sam",
    firstName: "Sam",
    lastName: "Okafor",
    avatarUrl: null,
    roles: ["USER", "ADMIN"],
  },
];

/** What each seeded person is good for, as the control page tells it. */
export const purposes: Record<string, string> = {
  "ann@example.com": "an everyday user with money and a history. Start here.",
  "bo@example.com": "a second user to send money to, and a creator.",
  "admin@example.com": "Mei, an administrator with a Chinese name.",
  "sam@team.example.com": "an administrator in the internal team, who also sees the team's tools.",
};
