import { joinReads, type Read } from "./reads";

const read = (data: unknown, isError = false): Read<unknown> => ({ data, isError, refetch() {} });

test.each([
  ["both known", read("a"), read(null), { data: { one: "a", other: null }, isError: false }],
  ["one loading", read("a"), read(undefined), { data: undefined, isError: false }],
  ["one failed", read("a"), read(undefined, true), { data: undefined, isError: true }],
  [
    "one loading beside a known one whose refresh failed",
    read("a", true),
    read(undefined),
    { data: undefined, isError: false },
  ],
])("joined reads: %s", (_, one, other, joined) => {
  expect(joinReads({ one, other })).toMatchObject(joined);
});
