import { getInitials, shownUsername, truncateAddress, truncateHash, truncateString } from "./text";

test.each<[string | null | undefined, number | undefined, string]>([
  ["sun river", undefined, "SR"],
  ["sun", undefined, "SU"],
  [" sun  blue river ", undefined, "SR"],
  ["sun river", 1, "S"],
  ["陳 美玲", undefined, "陳美"],
  ["🌞sun", 1, "🌞"],
  ["   ", undefined, "?"],
  [undefined, 1, "?"],
])("initials of %p, at most %p: %s", (name, max, initials) =>
  expect(getInitials(name, max)).toBe(initials),
);

test.each([
  ["Bo.long_name-1", "Bo.long_name-1"],
  ["bo\n\u202e 5$ é🌞", "bo???5????"],
  ["a".repeat(41), "a".repeat(40)],
  [null, ""],
])("the name %j is shown as %s", (name, shown) => expect(shownUsername(name)).toBe(shown));

test("addresses and long texts keep their ends", () => {
  expect(truncateAddress("0123456789")).toBe("01234567...6789");
  expect(truncateAddress("0x0123456789", { prefix: 4, suffix: 0 })).toBe("0x01...");
  expect(truncateString("123456789012")).toBe("123456789012");
  expect(truncateString("1234567890123")).toBe("123456...890123");
  expect(truncateString("1234567890123", "start")).toBe("123456...");
  expect(truncateString("1234567890123", "end", 6, 2)).toBe("...23");
});

test("an id is cut only when that makes it shorter", () => {
  expect(["abcdefghijk", "abcdefghijkl"].map((id) => truncateHash(id))).toEqual([
    "abcdefghijk",
    "abcd...ijkl",
  ]);
});
