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

/** Who lives in a new world. Features seed their own records for these people. */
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
    username: "bo.longname.of.the.harbour",
    firstName: "Bartholomew-Alexander",
    lastName: "Featherstonehaugh",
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
];
