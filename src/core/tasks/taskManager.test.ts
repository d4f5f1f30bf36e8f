/*
 * Drives a TaskManager against a sandbox backend and checks both the requests it sends and the
 * events it emits. Each test gets a new manager, an empty request list and a newly signed-in user.
 * Because much of the work starts from events and is not awaited, until waits for something
 * expected, and waitForStrayRequests gives an unwanted request time to appear. Sign-outs are
 * simulated by calling reset while work is under way.
 */
import campaigns from "../../../sandbox/services/campaigns";
import sessions from "../../../sandbox/services/session";
import { openRoute } from "@/device/navigation";
import { notificationPermission } from "@/device/notifications";
import { TASK_EVENTS } from "../events";
import { tokenManager } from "../session/tokenManager";
import { useSandbox } from "../testing/sandbox";
import type { CampaignType } from "./campaigns";
import { TaskManager, type TaskCompletedEvent } from "./taskManager";

jest.mock("@/device/navigation");
jest.mock("@/device/notifications");
jest.spyOn(console, "debug").mockReturnValue();

const sandbox = useSandbox();
let engine: TaskManager;
let completed: TaskCompletedEvent[];

beforeEach(async () => {
  engine = new TaskManager();
  completed = [];
  sandbox.clearFaults();
  // Empties the shared array in place, so completions() doesn't count requests of the test before.
  sandbox.requests.length = 0;
  await signIn();
});
// Removes the listeners, and lets a lookup that is still running notice that its session has
// ended.
afterEach(() => engine.reset());

/** Signs in a user who has completed nothing yet. */
async function signIn() {
  // A new id, so that completions recorded for another test's user don't count for this one.
  const person = { ...sandbox.world.people[0]!, id: crypto.randomUUID() };
  await tokenManager.setCredentials(sandbox.world.use(sessions).signIn(person));
  return person;
}

/**
 * Subscribes only when called. reset clears all subscriptions, so a test that wants to see events
 * after a reset has to call this afterwards.
 */
const watch = () => engine.eventEmitter.on(TASK_EVENTS.TaskCompleted, (e) => completed.push(e));
/**
 * Lists the campaign ids of the completion requests in the order sent. A path that ends in
 * "/follow-x-campaign/complete" gives "follow-x-campaign", the part before the last.
 */
const completions = () =>
  sandbox.requests
    .filter(({ path }) => path.endsWith("/complete"))
    .map(({ path }) => path.split("/").at(-2));

async function until(condition: () => boolean) {
  // Polls every 10 ms and gives up after about 200 turns, roughly two seconds, so that a missing
  // event fails with an error.
  for (let turn = 0; !condition(); turn++) {
    if (turn > 200) throw new Error("It never happened");
    await new Promise((resolve) => setTimeout(resolve, 10));
  }
}
/** Waits long enough for an unwanted request to show up. */
const waitForStrayRequests = () => new Promise((resolve) => setTimeout(resolve, 150));

describe("events", () => {
  test("a first sign-in starts the engine, which completes the new user's campaigns", async () => {
    watch();
    // No campaign type is tied to this event; it only starts the engine. The next one leads to the
    // completion.
    engine.eventEmitter.emit(TASK_EVENTS.UserLogin, { isNewUser: true });
    engine.eventEmitter.emit(TASK_EVENTS.DownloadAppCompleted, { source: "first_login" });
    await until(() => completed.length > 0);
    expect(engine.isInitialized).toBe(true);
    // The first completion has arrived by now. The extra wait would reveal a second request for
    // the same campaign.
    await waitForStrayRequests();
    expect(completions()).toEqual(["download-mobile-app-campaign"]);
    expect(completed).toEqual([
      {
        taskId: "download-mobile-app-campaign",
        task: { id: "download-mobile-app-campaign", campaignId: "download-mobile-app-campaign" },
        reward: 100,
        metadata: expect.objectContaining({ source: "auto_complete", triggeredBy: "event" }),
      },
    ]);
  });

  test("events emitted before initialization are handled in order", async () => {
    // Replacing the method before initialization is enough, because the listeners look it up on
    // the engine when an event fires.
    const handle = jest.spyOn(engine, "handleTaskCompletionByType").mockResolvedValue();
    engine.eventEmitter.emit(TASK_EVENTS.ProfileUpdate);
    engine.eventEmitter.emit(TASK_EVENTS.AppLaunched);
    engine.eventEmitter.emit(TASK_EVENTS.DownloadAppCompleted);
    // The first emit has already registered the listeners, so this call finds nothing left to do
    // and must not repeat any event.
    await engine.initialize();
    expect(handle.mock.calls).toEqual([
      ["SETUP_HANDLE_OR_AVATAR"],
      ["DAILY_CHECKIN"],
      ["DOWNLOAD_MOBILE_APP"],
    ]);
  });

  test("two concurrent initializations do not register the listeners twice", async () => {
    // A second set of listeners would show up below as two requests for the daily campaign.
    await Promise.all([engine.initialize(), engine.initialize()]);
    engine.eventEmitter.emit(TASK_EVENTS.AppLaunched);
    await until(() => completions().length > 0);
    await waitForStrayRequests();
    expect(completions()).toEqual(["daily-checkin-campaign"]);
  });

  test("what one user began is not completed for the next", async () => {
    watch();
    // Holds back the list of campaigns for 100 ms, so the reset falls between that request and the
    // first completion. The manager then sees that its count of resets has changed and stops. The
    // wait of 150 ms below is longer than the delay.
    sandbox.fault({ path: "/backend/v1/points/campaigns/type/*", delay: 100 });
    engine.eventEmitter.emit(TASK_EVENTS.DownloadAppCompleted);
    engine.reset();
    expect(engine.isInitialized).toBe(false);
    await signIn();
    await waitForStrayRequests();
    expect(completions()).toEqual([]);

    // Emitting after a reset registers the engine's own listeners again, so completions resume for
    // the new user.
    engine.eventEmitter.emit(TASK_EVENTS.DownloadAppCompleted);
    await until(() => completions().length > 0);
    await waitForStrayRequests();
    // Still empty although a campaign was completed, because the reset removed the subscription
    // made by watch() above.
    expect(completed).toEqual([]);
  });

  test("a completion that arrives after the sign-out emits no event", async () => {
    sandbox.fault({ path: "/backend/v1/points/campaigns/*", delay: 50 });
    // Left without an await on purpose: the call runs as far as its request, noting the count of
    // resets, before reset() raises it.
    const completion = engine.completeCampaignById("follow-x-campaign");
    engine.reset();
    watch();
    // The backend did confirm the completion, so the result is true even though no screen is told.
    expect(await completion).toBe(true);
    expect(completed).toEqual([]);
    // Announcing the completion would have gone through the emitter, which starts the engine
    // again.
    expect(engine.isInitialized).toBe(false);
  });

  test.each([
    ["DAILY_CHECKIN", TASK_EVENTS.DailyCheckinCompleted],
    ["FOLLOW_X", TASK_EVENTS.SocialPlatformConnected],
    ["ALLOW_ACCESS_TO_CONTACTS", undefined],
  ] as const)("%s triggered by hand emits %s", (type: CampaignType, event) => {
    const seen: string[] = [];
    for (const name of Object.values(TASK_EVENTS)) {
      engine.eventEmitter.on(name, () => seen.push(name));
    }
    // The third type has no event assigned to it, so only a warning is logged and no listener
    // hears anything.
    engine.triggerTaskCompletionEvent(type);
    expect(seen).toEqual(event ? [event] : []);
  });
});

describe("a completion", () => {
  test("passes the caller's metadata to screens and sends its own to the backend", async () => {
    watch();
    const metadata = { source: "vault_unlock", stageIndex: 0 };
    expect(await engine.completeCampaignById("follow-x-campaign", metadata)).toBe(true);
    // The manager's own source replaces "vault_unlock" in the request, while stageIndex passes
    // through. Screens get the caller's source unchanged, with completedAt added.
    expect(sandbox.requests.at(-1)!.body).toEqual({
      metadata: {
        source: "mobile_app",
        stageIndex: 0,
        timestamp: expect.any(String),
        userAgent: expect.any(String),
      },
    });
    expect(completed.map((event) => event.metadata)).toEqual([
      { ...metadata, completedAt: expect.any(String) },
    ]);
  });

  test.each([
    ["a refusal", () => engine.completeCampaignById("launch-week-campaign")],
    ["an unknown campaign", () => engine.completeCampaignById("nothing")],
    ["an id that is none", () => engine.completeCampaignById("..")],
    [
      "a cut connection",
      () => {
        // The fault is set inside the function because beforeEach clears all faults; one set while
        // the table is built would be gone before the test ran.
        sandbox.fault({ path: "/backend/v1/points/campaigns/*", drop: "request" });
        return engine.completeCampaignById("follow-x-campaign");
      },
    ],
  ])("is false after %s", async (_, complete) => {
    watch();
    expect(await complete()).toBe(false);
    expect(completed).toEqual([]);
  });

  test("sends no request while signed out", async () => {
    // Without credentials there is no user id, and the manager returns before it builds a request.
    await tokenManager.clearCredentials();
    expect(await engine.completeCampaignById("follow-x-campaign")).toBe(false);
    expect(completions()).toEqual([]);
  });

  test("succeeds even when a listener throws", async () => {
    // The listener throws while the event is being emitted, inside the completion itself. The
    // manager catches this separately, so points already awarded are not reported as a failure.
    engine.eventEmitter.on(TASK_EVENTS.TaskCompleted, () => {
      throw new Error("A screen's fault");
    });
    expect(await engine.completeCampaignById("follow-x-campaign")).toBe(true);
  });

  test("uses the campaign named in a task's options", async () => {
    expect(await engine.completeTask("follow-x-campaign")).toBe(true);
    // Here "task" is only the task's id. The campaign named in the options is the one requested,
    // whereas the line above falls back to the task's id.
    await engine.completeTask("task", { campaignId: "daily-checkin-campaign" });
    expect(completions()).toEqual(["follow-x-campaign", "daily-checkin-campaign"]);
  });
});

describe("a task's action", () => {
  test("completes a social campaign when it starts, whatever its result", async () => {
    const task = { id: "task", campaignId: "follow-x-campaign" };
    // The task has no action, so running it gives false. The event that completes the campaign is
    // emitted before the action runs and therefore isn't affected.
    expect(await engine.executeTaskAction("task", task)).toBe(false);
    // The completion is started by a listener and not awaited by executeTaskAction, so the request
    // has to be waited for.
    await until(() => completions().length > 0);
    expect(completions()).toEqual(["follow-x-campaign"]);
  });

  test("completes no other campaign", async () => {
    const action = { type: "NAVIGATE", payload: { url: "/settings" } } as const;
    // This campaign is not among those completed on action, so the event is emitted with
    // needComplete false and its listener returns early.
    const task = { id: "task", campaignId: "setup-profile-campaign", action };
    expect(await engine.executeTaskAction("task", task)).toBe(true);
    await waitForStrayRequests();
    expect(completions()).toEqual([]);
  });

  test("leads to the notification settings until notifications are allowed", async () => {
    // Signs in again to get hold of the person, whose status is read directly from the sandbox's
    // campaigns.
    const person = await signIn();
    const campaignId = "allow-push-notification-campaign";
    const action = { type: "FUNCTION", payload: { functionName: "enableNotifications" } } as const;
    const run = () => engine.executeTaskAction("task", { id: "task", campaignId, action });
    const status = () => sandbox.world.use(campaigns).statusOf(person, campaignId).status;

    jest.mocked(notificationPermission).mockResolvedValue("denied");
    // The plain enableNotifications function would return true, so false shows that a special
    // handler took the task before its action ran.
    expect(await run()).toBe(false);
    expect(openRoute).toHaveBeenCalledWith("/settings/notification");
    expect(status()).toBe("ELIGIBLE");

    jest.mocked(notificationPermission).mockResolvedValue("granted");
    expect(await run()).toBe(true);
    expect(status()).toBe("MAX_REACHED");

    // A failed permission check must end in false, because executeTaskAction promises its callers
    // that it never rejects.
    jest.mocked(notificationPermission).mockRejectedValue(new Error("No answer"));
    expect(await run()).toBe(false);
  });
});
