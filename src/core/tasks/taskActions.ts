/*
 * Carries out the action behind a task's button and reports whether it ran. The handler picks a
 * function by action type, gives it the task and its payload, and turns an exception into a logged
 * false. Route names pass through a table first, and the X functions share one helper that settles
 * the target before handing over to completeTwitterTask. No state is kept between calls.
 */
import { canOpenUrl, openUrl } from "@/device/browser";
import { openRoute } from "@/device/navigation";
import { canShare, shareText } from "@/device/share";
import { systemAlert } from "@/device/systemAlert";
import { X_ACCOUNT_HANDLE } from "../constants";
import { logger } from "../logger";
import type { TaskAction, TaskActionType } from "./campaigns";
import { completeTwitterTask, type XAction } from "./xAuthorisation";

/** The fields of a task or campaign that its action needs. */
export interface RunnableTask {
  id: string;
  campaignId?: string | undefined;
  title?: string | undefined;
  description?: string | undefined;
  action?: TaskAction | undefined;
}

type Payload = NonNullable<TaskAction["payload"]>;

const log = logger.child({ service: "taskActionHandler" });

/** Maps the routes named in the backend's tasks to the app's screens. */
const routes = new Map([
  ["zorvi://profile/edit", "/settings"],
  ["/referral", "/earn/invite-friends"],
  ["/rewards/vault", "/earn/vault-mission"],
  ["/settings/phone-2fa", "/settings/account-security"],
  ["/settings/email-2fa", "/settings/account-security"],
  ["/settings/passkey", "/settings/account-security"],
  ["/settings/social-accounts", "/settings/account-security"],
  ["/settings/social/twitter", "/settings/account-security"],
  ["/settings/permissions", "/settings/account-security"],
  ["/settings/notifications", "/settings/notification"],
]);

function navigate({ id }: RunnableTask, { url, params }: Payload) {
  if (!url) return false;
  // A url without an entry is used as the route itself, so "/earn" opens "/earn" while "/referral"
  // opens "/earn/invite-friends".
  const route = routes.get(url) ?? url;
  try {
    // The payload's parameters are spread first, so a task can't replace source or taskId.
    openRoute(route, { ...params, source: "task", taskId: id });
    log.info("Navigation successful:", { route });
  } catch (error) {
    log.error("Navigation failed:", { route, error });
    // The second attempt leaves out the parameters, which the screen may have refused. If it
    // throws as well, the exception reaches executeAction, which logs it and returns false.
    openRoute(url);
  }
  return true;
}

function showDialog({ title = "", description }: RunnableTask) {
  systemAlert(title, description, [
    { text: "Cancel", style: "cancel" },
    { text: "OK", onPress: () => log.info("Modal confirmed") },
  ]);
  // Returns as soon as the dialog has been requested. The button the user presses has no influence
  // on the result.
  return true;
}

async function runFunction({ id }: RunnableTask, payload: Payload) {
  const { functionName, params } = payload;
  switch (functionName) {
    case "dailyCheckIn":
      console.log("Daily check-in:", id);
      return true;
    case "enableNotifications":
      console.log("Enable notification permissions:", id);
      return true;
    case "requestPermissions":
      log.info("Request permissions:", { taskId: id, params });
      return true;
    case "completeProfile":
      log.info("Complete profile:", { taskId: id });
      openRoute("/settings");
      return true;
    case "inviteFriends":
      log.info("Invite friends:", { taskId: id });
      openRoute("/earn/invite-friends");
      return true;
    case "connectWallet":
      console.log("Connect wallet:", id);
      openRoute("/debug/wallet-details");
      return true;
    case "followTwitter":
      return actAtX(id, "follow", payload, X_ACCOUNT_HANDLE);
    case "tweetWithHashtag":
      return actAtX(id, "tweet", payload, `Check out @${X_ACCOUNT_HANDLE}!`);
    case "retweetPost":
      return actAtX(id, "retweet", payload);
    default:
      console.warn("Unknown function name:", functionName);
      // A function name this build doesn't know is logged and still counts as run, so the caller
      // sees no failure.
      return true;
  }
}

/**
 * Without a usual target, as for a retweet, the payload has to name one, or the result is false.
 */
async function actAtX(id: string, action: XAction, { data, params }: Payload, usual?: string) {
  console.log("Handle Twitter action:", id, action);
  // An empty string counts as missing here. With data.target "" and params.target "ann" the target
  // is "ann".
  const target = data?.["target"] || params?.["target"] || usual;
  // The type check comes first, so a target such as the number 17 gives false without starting the
  // X flow.
  const started = typeof target === "string" && (await completeTwitterTask(id, action, target));
  console.log(started ? "Twitter action initiated successfully" : "Twitter action failed");
  return started;
}

/**
 * The link is the message if there is one, and the text then serves as the title. With only a
 * link, the task's own title is used; with only a text, the text fills both places.
 */
async function share({ title }: RunnableTask, payload: Payload) {
  if (!(await canShare())) {
    console.warn("Sharing functionality is not available");
    return false;
  }
  // A task without a link shares its text, so that the share is not empty.
  const shared = await shareText(
    payload.shareUrl || payload.shareText || "",
    payload.shareText || title,
  );
  console.log("Share action completed:", shared);
  return shared;
}

/**
 * Takes the task only to have the same parameters as the other action functions. Returns false for
 * an empty url or one the device can't open, and lets exceptions pass to executeAction.
 */
async function openOutside(_task: RunnableTask, { url }: Payload) {
  if (!url) return false;
  if (!(await canOpenUrl(url))) {
    console.log("Cannot open URL:", url);
    return false;
  }
  await openUrl(url);
  return true;
}

/** Failures of these actions go to the console only, not to the log files. */
const quietFailures: Partial<Record<TaskActionType, string>> = {
  FUNCTION: "Failed to execute function action:",
  SHARE: "Failed to execute share action:",
  EXTERNAL: "Failed to execute external link action:",
};

/** Runs the action of a task's button. */
export class TaskActionHandler {
  /** Returns true when the action ran. That does not mean that the task is complete. */
  async executeAction(task: RunnableTask): Promise<boolean> {
    const { id: taskId, action } = task;
    if (!action) {
      log.warn("Task has no action:", { taskId });
      return false;
    }
    const { type } = action;
    // With an empty object in place of a missing payload, the action functions can destructure it,
    // and their own checks decide what an absent field means.
    const payload = action.payload ?? {};
    log.info("Executing task action:", { taskId, type, payload });
    try {
      switch (type) {
        case "NAVIGATE":
          return navigate(task, payload);
        case "MODAL":
          return showDialog(task);
        case "FUNCTION":
          // The await matters: returning the bare promise would leave the try block before a
          // rejection, which would then reach the caller instead of becoming false.
          return await runFunction(task, payload);
        case "SHARE":
          return await share(task, payload);
        case "EXTERNAL":
          return await openOutside(task, payload);
        default:
          log.warn("Unknown action type:", { taskId, type });
          return false;
      }
    } catch (error) {
      // Types without an entry, such as NAVIGATE, give undefined and go to the logger with the
      // task's id.
      const quiet = quietFailures[type];
      if (quiet) console.error(quiet, error);
      else log.error("Failed to execute task action:", { taskId, type, error });
      return false;
    }
  }
}

export const taskActionHandler = new TaskActionHandler();
