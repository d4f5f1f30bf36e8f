import type { MyGroupsParams, PageParams } from "../model";

export type MyDrawsFilter = "all" | "active" | "closed" | "cancelled";
export type ParticipatingFilter = "all" | "upcoming" | "completed" | "inactive";

const paramsOfFilter: Record<MyDrawsFilter, MyGroupsParams> = {
  all: {},
  active: { status: "ACTIVE" },
  closed: { status: "COMPLETED" },
  cancelled: { status: "CANCEL" },
};

export const mapMyDrawsFilterToParams = (filter: MyDrawsFilter): MyGroupsParams | undefined =>
  paramsOfFilter[filter];

/** The backend can't filter joined draws, so the list is fetched whole and filtered on the device. */
export const mapParticipatingFilterToParams = (_filter: ParticipatingFilter): PageParams => ({});
