import type { MyDrawsFilter, ParticipatingFilter } from "@/features/luckydraw/lists/filters";

export interface FilterOption<Value> {
  value: Value;
  label: string;
}

export const MY_DRAWS_FILTER_OPTIONS: FilterOption<MyDrawsFilter>[] = [
  { value: "all", label: "All" },
  { value: "active", label: "Active" },
  { value: "closed", label: "Closed" },
  { value: "cancelled", label: "Cancelled" },
];

export const PARTICIPATING_FILTER_OPTIONS: FilterOption<ParticipatingFilter>[] = [
  { value: "all", label: "All" },
  { value: "upcoming", label: "Upcoming" },
  { value: "completed", label: "Completed" },
  { value: "inactive", label: "Inactive" },
];

export const ownDescriptions: Record<MyDrawsFilter, string> = {
  all: "Your Lucky Draw's are displayed here. Active, Closed and cancelled.",
  active: "Your active Lucky Draws are displayed.",
  closed: "All rewards have been successfully claimed.",
  cancelled: "Your cancelled Lucky Draws.",
};

export const joinedDescriptions: Record<ParticipatingFilter, string> = {
  all: "All draws you've joined.",
  upcoming: "Your upcoming draws you've joined.",
  completed: "Your completed draws.",
  inactive: "Your inactive draws.",
};

export const emptyTextOf = (
  filter: MyDrawsFilter | ParticipatingFilter,
  subject: "lucky draws" | "draws",
) => (filter === "all" ? `No ${subject}` : `No ${filter} ${subject}`);
