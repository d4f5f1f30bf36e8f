import campaigns from "../../../sandbox/services/campaigns";
import sessions from "../../../sandbox/services/session";
import { DebounceError, sleep } from "../async";
import { tokenManager } from "../session/tokenManager";
import { useSandbox } from "../testing/sandbox";
import { TaskStatusManager } from "./taskStatus";

const sandbox = useSandbox();
const follow = "follow-x-campaign";
const checkIn = "daily-checkin-campaign";
const single = "/backend/v1/points/campaigns/user-campaign-status";
const batch = "/backend/v1/points/campaigns/batch-user-campaign-status";

let manager: TaskStatusManager;
let time: number;
beforeEach(async () => {
  manager = new TaskStatusManager();
  sandbox.clearFaults();
  sandbox.requests.length = 0;
  const { people, use } = sandbox.world;
  await tokenManager.setCredentials(use(sessions).signIn(people[0]!));
  time = Date.now();
  jest.spyOn(Date, "now").mockImplementation(() => time);
});
afterEach(() => jest.restoreAllMocks());

const asked = () =>
  sandbox.requests
    .filter(({ path }) => path === single || path === batch)
    .map(({ body }: any) => body.campaigns?.map((one: any) => one.campaignId) ?? body.campaignId);

const failure = { status: 500, body: { code: 500, message: "Internal server error" } };

test("a status mirrors the backend's reply", async () => {
  const { people, use } = sandbox.world;
  expect(await manager.getCampaignStatus(follow)).toEqual({
    campaignId: follow,
    userId: people[0]!.id,
    completed: false,
    canComplete: true,
    eligibilityStatus: "ELIGIBLE",
    errorMessage: undefined,
    hasCompletedCount: 0,
  });
  use(campaigns).record(people[0]!, follow);
  const { statuses } = await manager.batchGetCampaignStatuses([checkIn, follow], true);
  expect([...statuses.keys()]).toEqual([checkIn, follow]);
  expect(statuses.get(follow)).toMatchObject({
    completed: true,
    canComplete: false,
    hasCompletedCount: 1,
  });
  sandbox.fault({ path: single, status: 200, body: {} });
  expect(await manager.getCampaignStatus(checkIn, true)).toMatchObject({
    completed: false,
    canComplete: false,
    eligibilityStatus: "UNKNOWN",
    hasCompletedCount: 0,
  });
});

test("reads of one campaign at the same time share a request, forced ones too", async () => {
  const reads = [manager.getCampaignStatus(follow), manager.getCampaignStatus(follow, true)];
  const [first, second] = await Promise.all(reads);
  expect(first).toBe(second);
  expect(asked()).toEqual([follow]);
});

test("the cache is fresh for five minutes after the latest reply", async () => {
  await manager.getCampaignStatus(follow);
  time += 299_000;
  await manager.getCampaignStatus(follow);
  await manager.getCampaignStatus(checkIn);
  time += 299_000;
  await manager.getCampaignStatus(follow);
  expect(manager.getAllCachedStatuses().size).toBe(2);
  expect(asked()).toEqual([follow, checkIn]);
  time += 1000;
  expect(manager.getAllCachedStatuses().size).toBe(0);
  await manager.getCampaignStatus(follow);
  expect(asked()).toEqual([follow, checkIn, follow]);
});

test("a batch requests only uncached campaigns unless it is forced", async () => {
  await manager.getCampaignStatus(follow);
  await manager.batchGetCampaignStatuses([follow]);
  time += 300_000;
  const { statuses } = await manager.batchGetCampaignStatuses([follow, checkIn]);
  expect(statuses.size).toBe(2);
  await manager.batchGetCampaignStatuses([follow, checkIn], true);
  expect(asked()).toEqual([follow, [checkIn], [follow, checkIn]]);
});

test("a failed batch is an error for each campaign and does not refresh the cache", async () => {
  await manager.getCampaignStatus(follow);
  time += 299_000;
  sandbox.fault({ path: batch, ...failure });
  const { statuses, errors } = await manager.batchGetCampaignStatuses([follow, checkIn], true);
  expect([...statuses.keys(), ...errors.keys()]).toEqual([follow, checkIn]);
  expect(errors.get(follow)).toMatchObject(failure.body);
  time += 1000;
  expect(manager.getAllCachedStatuses().size).toBe(0);
});

test("a batch's results are matched to the campaigns by position, even if their number differs", async () => {
  const results = [{ status: "MAX_REACHED" }, { status: "ELIGIBLE" }];
  const body = { success: true, data: { results } };
  sandbox.fault({ path: batch, status: 200, body });
  const many = await manager.batchGetCampaignStatuses([follow]);
  expect([...many.statuses.values()].map(({ completed }) => completed)).toEqual([true]);
  sandbox.fault({ path: batch, status: 200, body });
  const few = await manager.batchGetCampaignStatuses(["a", "b", "c"]);
  expect([[...few.statuses.keys()], few.errors.size]).toEqual([["a", "b"], 0]);
  // The backend may not know the status of one.
  const gap = { success: true, data: { results: [null, ...results] } };
  sandbox.fault({ path: batch, status: 200, body: gap });
  const others = await manager.batchGetCampaignStatuses(["d", "e", "f"]);
  expect([[...others.statuses.keys()], others.errors.size]).toEqual([["e", "f"], 0]);
});

test("a failed single read returns null", async () => {
  sandbox.fault({ path: single, ...failure });
  expect(await manager.getCampaignStatus(follow)).toBeNull();
  expect(await manager.getCampaignStatus(follow)).not.toBeNull();
});

test("no request is sent while signed out", async () => {
  await tokenManager.clearCredentials();
  expect(await manager.getCampaignStatus(follow)).toBeNull();
  expect((await manager.batchGetCampaignStatuses([follow])).statuses.size).toBe(0);
  expect(asked()).toEqual([]);
});

test("a reset discards reads in flight and leaves newer ones alone", async () => {
  const answerOld = sandbox.hold({ path: single });
  const old = manager.getCampaignStatus(follow);
  while (!asked().length) await sleep(10);
  manager.reset();
  const answer = sandbox.hold({ path: single });
  const fresh = manager.getCampaignStatus(follow);
  answerOld();
  expect(await old).not.toBeNull();
  expect(manager.getAllCachedStatuses().size).toBe(0);
  const joined = manager.getCampaignStatus(follow);
  answer();
  expect(await fresh).toBe(await joined);
  expect(asked()).toEqual([follow, follow]);
});

test("a completion shows before the backend confirms it", async () => {
  const status = await manager.getCampaignStatus(checkIn);
  manager.updateStatusAfterCompletion(checkIn);
  expect(status).toMatchObject({ completed: true, canComplete: false });
  expect(await manager.getCampaignStatus(checkIn, true)).toMatchObject({ completed: false });
  expect(asked()).toEqual([checkIn, checkIn]);
});

test("of batches in quick succession only the last one runs", async () => {
  const first = expect(manager.batchCheckStatuses([follow])).rejects.toThrow(DebounceError);
  expect((await manager.batchCheckStatuses([checkIn])).statuses.size).toBe(1);
  await first;
  expect(asked()).toEqual([[checkIn]]);
});
