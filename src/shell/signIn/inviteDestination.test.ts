import { resolvePostSignupInviteDestination } from "./inviteDestination";

const friday = { pathname: "/fridaydraw/help/reveal", params: { inviteCode: "FRI-1" } };
const lucky = { pathname: "/luckydraw/claim/[code]", params: { code: "LUCKY-1" } };

test.each([
  ["FRIDAY_DRAW", { originalInviteCode: " FRI-1 " }, friday],
  ["FRIDAY_DRAW", { originalInviteCode: "  ", shareCode: "LUCKY-1" }, undefined],
  ["LUCKY_DRAW", { originalInviteCode: "FRI-1", shareCode: "LUCKY-1" }, lucky],
  ["LUCKY_DRAW", { shareCode: 7 }, undefined],
  ["LUCKY_DRAW", [{ shareCode: "LUCKY-1" }], undefined],
  ["LUCKY_DRAW", null, undefined],
  ["REFERRAL", { shareCode: "LUCKY-1" }, undefined],
])("an invitation by %s with %j leads to its own screen or nowhere", (sourceType, metadata, to) => {
  const context = { hasInviteContext: true, sourceType, metadata };
  expect(resolvePostSignupInviteDestination(context)).toEqual(to);
  expect(resolvePostSignupInviteDestination({ ...context, hasInviteContext: false })).toBe(
    undefined,
  );
});
