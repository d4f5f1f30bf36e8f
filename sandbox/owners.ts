import type { Person } from "./people";

/** The owner of an address that the backend knows. */
export type Owner =
  | { type: "USER"; person: Person }
  | { type: "LUCKYDRAW_VAULT"; groupId: string; shareCode: string; creatorId: string }
  /** The card's collateral. */
  | { type: "VEVOZAVO" }
  /** Any other type. `record` returns the fields that a lookup adds for it. */
  | { type: string; record?: (caller: Person) => object };
