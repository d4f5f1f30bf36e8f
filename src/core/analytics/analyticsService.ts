import { appInfo } from "@/device/appInfo";
import { deviceManager } from "../deviceManager";
import { logger } from "../logger";
import { scrub } from "../scrub";
import { onUserGone } from "../session/userState";
import { storeDurableEvent } from "./durableEvents";
import { setProfile, track, type Properties } from "./mixpanel";

const log = logger.child({ service: "analytics" });

const device = {
  $os: appInfo.osName,
  $os_version: appInfo.osVersion,
  $brand: appInfo.brand,
  $model: appInfo.model,
  $app_version_string: appInfo.version,
  $app_build_number: appInfo.build,
};

/** The identity attached to events. Undefined until the stored session has been read. */
let identity: Properties | undefined;
/** Events logged before the identity is known. */
let queuedReports: (() => void)[] = [];

function anonymousIdentity(): Properties {
  const id = deviceManager.getDeviceIdSync() ?? crypto.randomUUID();
  return { $device_id: id, distinct_id: `$device:${id}` };
}

/**
 * Error messages may quote URLs with access keys, or a whole payment. Whoever knows a wallet's address or one of
 * its transactions can look up all its money, so only the beginnings of both are sent. No id of ours is as long.
 */
const clean = (properties: Properties) =>
  JSON.parse(JSON.stringify(scrub(properties)), (_name, value: unknown) =>
    typeof value === "string" ? value.replace(/\b([a-z\d]{10})[a-z\d]{30,}/gi, "$1...") : value,
  ) as Properties;

/** An analytics error must never break the user's action. */
function safely(report: () => void) {
  try {
    report();
  } catch (error) {
    log.warn("Event lost", error);
  }
}

function send(event: string, properties: Properties = {}) {
  safely(() => {
    const own = { time: Date.now(), ...clean(properties) };
    if (identity) track(event, { ...device, ...identity, ...own });
    else queuedReports.push(() => track(event, { ...device, ...identity, ...own }));
  });
}

// A session can also end without a sign-out. Later events must not carry that user's id either.
onUserGone(() => safely(() => (identity &&= anonymousIdentity())));

function setUserId(userId: string) {
  safely(() => {
    identity = { ...(identity ?? anonymousIdentity()), $user_id: userId, distinct_id: userId };
  });
}

/** Product analytics. No operation waits for the network, and only `logDurableAction` can fail. */
export const analyticsService = {
  /** Call once per run, with the signed-in user's id or nothing for a guest. */
  initialize(userId?: string | null) {
    safely(() => {
      identity ??= anonymousIdentity();
      if (userId) setUserId(userId);
      for (const report of queuedReports) report();
      queuedReports = [];
    });
  },
  setUserId,
  /** Applies to the user of the last `setUserId`. */
  setUserProperties(properties: Properties) {
    safely(() => {
      const userId = identity?.["$user_id"];
      if (typeof userId === "string") setProfile(userId, properties);
    });
  },
  logScreenView: (screenName: string, screenClass: string) =>
    send("screen_view", { screen_name: screenName, screen_class: screenClass }),
  logUserAction: (action: string, properties?: Properties) => send(action, properties),
  /** For an action that must arrive. Resolves once it is stored on the device, and rejects otherwise. */
  logDurableAction: (action: string, properties: Properties) =>
    storeDurableEvent(action, {
      ...device,
      ...(identity ?? anonymousIdentity()),
      ...clean(properties),
    }),
  logAuthEvent: (action: string, method: string, properties?: Properties) =>
    send(action, { ...properties, method }),
  logWalletEvent: (action: string, properties?: Properties) => send(`wallet_${action}`, properties),
  logTaskEvent: (taskId: string, action: string, kind: string) =>
    send(`task_${action}`, { task_id: taskId, task_type: kind }),
  logError: (name: string, properties?: Properties) =>
    send(name, { ...properties, is_error: true }),
  logPerformance: (metric: string, value: number, unit: string) =>
    send("performance", { metric, value, unit }),
  /** Resolves as soon as the event is queued. */
  logCustomEvent: async (event: string, properties?: Properties) => send(event, properties),
};
