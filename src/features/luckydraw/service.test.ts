import draws from "../../../sandbox/services/luckydraw/draws";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { recentClaimsService } from "./recentClaims";
import { luckyDrawService as service } from "./service";

const sandbox = useSandbox();
beforeAll(() => signIn(sandbox, "ann"));

const answerOnce = (data: unknown) =>
  sandbox.fault({ path: "/backend/v1/*", status: 200, body: { success: true, data } });

test("an unknown share code or draft is no record, but an unknown id is an error", async () => {
  expect(await service.getLuckyDrawInfo("nothing")).toBeNull();
  expect(await service.getUserClaimStatus("nothing")).toBeNull();
  expect(await service.getMyDraftGroup()).toBeNull();
  await expect(service.getLuckyDrawInfoByGroupId("nothing")).rejects.toMatchObject({ code: 404 });
});

test("a reply without a payload or without its list is an empty list, and a failed change", async () => {
  for (const reply of [null, { data: null, hasMore: false }, { hasMore: false }]) {
    answerOnce(reply);
    expect(await service.getMyGroups()).toEqual({ data: [], hasMore: false });
  }
  for (const reply of [{ data: null }, {}]) {
    answerOnce(reply);
    expect(await recentClaimsService.getRecentClaims()).toEqual([]);
  }
  answerOnce(null);
  await expect(service.joinLuckyDraw("bo-open")).rejects.toThrow(
    "No data returned from join lucky draw",
  );
});

test("a draft whose vault is no address is rejected", async () => {
  answerOnce({ id: "1", shareCode: "a", status: "DRAFT", vaultAccountAddress: "0x12" });
  const request = { chainType: "", tokenAddress: "", type: "INSTANT", splitType: "EQUAL" } as const;
  await expect(service.createDraftGroup(request)).rejects.toThrow("No data returned");
});

test("a draw whose vault lies on a chain that this version doesn't know hides no other", async () => {
  const { find } = sandbox.world.use(draws);
  for (const code of ["ann-started", "mei-lost"]) {
    find("shareCode", code).vault.address = "cosmos1vx8knpllrj7n963p9ttd80w47kpacrhuts497x";
  }
  expect(await service.getLuckyDrawInfo("ann-started")).toMatchObject({ status: "ACTIVE" });
  const codes = (await service.getMyGroups()).data.map(({ shareCode }) => shareCode);
  expect(codes).toEqual(expect.arrayContaining(["ann-instant", "ann-started"]));
  expect((await service.getJoinedGroups()).data.length).toBeGreaterThan(1);
});

test("a draw whose prize can't be read hides no other, and alone it is no empty list", async () => {
  const sound = { group: { id: "1", status: "ACTIVE", totalRewards: "5" } };
  const broken = [null, { group: null }, { group: { ...sound.group, totalRewards: "1.5" } }];
  answerOnce({ data: [...broken, sound] });
  expect((await service.getJoinedGroups()).data).toEqual([sound]);
  answerOnce({ data: broken });
  await expect(service.getJoinedGroups()).rejects.toThrow("Failed to load lucky draw");
});

test.each([
  ["getLuckyDrawInfo", { status: "ACTIVE", totalClaimedRewards: "" }],
  ["getUserClaimStatus", { claimStatus: "NOT_WINNER", userLuckyDraw: { rewardAmount: "" } }],
  ["claimLuckyDraw", { operationHash: "0x1", rewardAmount: "" }],
  ["cancelActiveGroup", { remainingTotalRewards: "" }],
] as const)("%s takes an amount that is an empty text for none", async (call, reply) => {
  answerOnce(reply);
  expect(await service[call]("a")).toEqual(reply);
});

test("an empty captcha token sends no header", async () => {
  await expect(service.claimLuckyDraw("bo-instant", "")).rejects.toMatchObject({ code: 403 });
  expect(sandbox.requests.at(-1)!.headers).not.toHaveProperty("x-hcaptcha-token");
});

test("people come in pages, and can be searched by name", async () => {
  const { id } = (await service.getLuckyDrawInfo("ann-started"))!;
  const first = await service.getJoiners(id, { limit: 20 });
  const second = await service.getJoiners(id, { limit: 20, cursor: first.nextCursor! });
  expect([first.data.length, second.data.length, second.hasMore]).toEqual([20, 6, false]);
  const found = await service.searchWinners(id, { query: "NOO", cursor: "" });
  expect(found.data.map(({ user }) => user?.username)).toEqual(["noor"]);
});

test("recent claims are unwrapped from their nested list", async () => {
  expect(await recentClaimsService.getRecentClaims()).toHaveLength(10);
});
