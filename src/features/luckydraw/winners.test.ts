import { buildWinnerRows } from "./winners";

const claimedAt = "2020-01-01T00:00:00Z";
const records = [
  { id: "1", user: { username: "kai" }, claimedAt },
  { id: "2", user: { username: "ann" }, claimedAt },
  { id: "3", user: { username: "noor" }, claimedAt: null },
  { id: "4", user: {}, claimedAt },
];
const viewer = {
  claimStatus: "ALREADY_CLAIMED",
  userLuckyDraw: { id: "2", claimedAt },
  profile: { username: "ann" },
};

test.each([
  [undefined, ["kai", "ann", "Anonymous"]],
  [viewer, ["ann", "kai", "Anonymous"]],
  [{ ...viewer, profile: { username: "" } }, ["You", "kai", "Anonymous"]],
  [{ ...viewer, userLuckyDraw: { id: "2", claimedAt: null } }, ["kai", "ann", "Anonymous"]],
])("the viewer %j sees %j", (who, names) => {
  expect(buildWinnerRows(records, {}, who).map(({ username }) => username)).toEqual(names);
});
