import { authRedirectUrl, canOpenUrl, openAuthSession, openUrl } from "@/device/browser";
import { asBase64Url, toHex } from "@/device/bytes";
import { sha256 } from "@/device/digest";
import { rawMessageOf } from "../api/errors";
import { configManager } from "../config";
import { TWITTER_CLIENT_ID, X_BASE_URL } from "../constants";
import { logger } from "../logger";
import { randomBytes } from "../randomBytes";

export type XAction = "follow" | "tweet" | "retweet";

export interface XAuthorisation {
  success: boolean;
  error?: string;
}

const log = logger.child({ component: "TwitterAuthService" });
const scopes = ["tweet.read", "users.read", "follows.read", "follows.write", "offline.access"];

const randomText = () => toHex(randomBytes(32));

const codeChallenge = async (verifier: string) => asBase64Url(await sha256(verifier));

/**
 * Asks for the user's consent through X's OAuth page. Only the consent matters; the code is not
 * redeemed.
 */
async function authorise(): Promise<XAuthorisation> {
  log.info("User needs to connect Twitter account");
  try {
    const redirectUrl = authRedirectUrl(configManager.getConfig().scheme);
    const state = randomText();
    const request = new URLSearchParams({
      response_type: "code",
      client_id: TWITTER_CLIENT_ID,
      redirect_uri: redirectUrl,
      scope: scopes.join(" "),
      state,
      code_challenge: await codeChallenge(randomText()),
      code_challenge_method: "S256",
    });
    const { type, url } = await openAuthSession(
      `${X_BASE_URL}/i/oauth2/authorize?${request.toString()}`,
      redirectUrl,
    );
    if (type === "cancel") {
      return { success: false, error: "User cancelled Twitter authorization" };
    }
    const answer = new URL(url ?? redirectUrl).searchParams;
    // Any app or page can open the redirect URL, so the OAuth state must match.
    if (type !== "success" || !answer.get("code") || answer.get("state") !== state) {
      return { success: false, error: "Twitter authorization failed" };
    }
    log.info("Twitter authorization code received successfully");
    return { success: true };
  } catch (error) {
    log.error("Error during Twitter authorization", { error });
    return { success: false, error: rawMessageOf(error, "Unknown error occurred") };
  }
}

/** Opens the action's page in the X app, or else on its website. */
async function openX(action: XAction, target: string) {
  try {
    const text = encodeURIComponent(target);
    const links: Partial<Record<string, [app: string, page: string]>> = {
      follow: [`user?screen_name=${target}`, target],
      tweet: [`post?text=${text}`, `intent/tweet?text=${text}`],
      retweet: [`status?id=${target}`, `intent/retweet?tweet_id=${target}`],
    };
    const [app, page] = links[action] ?? [];
    if (!app) throw new Error(`Unknown Twitter action: ${action}`);
    const appLink = `twitter://${app}`;
    await openUrl((await canOpenUrl(appLink)) ? appLink : `${X_BASE_URL}/${page}`);
    return true;
  } catch (error) {
    log.error("Error opening Twitter app", { action, target, error });
    return false;
  }
}

/** Opens X for a task, after the user has authorized the app. */
export class TwitterAuthService {
  private pending: Promise<XAuthorisation> | undefined;

  /** Concurrent tasks share one consent page and its result. */
  authorizeForTask = (): Promise<XAuthorisation> => {
    if (this.pending) {
      log.info("Twitter auth already in progress, returning existing promise");
      return this.pending;
    }
    this.pending = authorise().finally(() => (this.pending = undefined));
    return this.pending;
  };

  /** Returns true once X is open. The backend checks whether the user really did the task. */
  completeTwitterTask = async (taskId: string, action: XAction, target: string) => {
    const { success, error } = await this.authorizeForTask();
    if (!success) {
      log.error("Twitter authorization failed", { taskId, error });
      return false;
    }
    if (!(await openX(action, target))) {
      log.error("Failed to open Twitter app", { taskId, action });
      return false;
    }
    log.info("Twitter task action initiated (backend notification pending)", {
      taskId,
      action,
      target,
    });
    return true;
  };
}

export const twitterAuthService = new TwitterAuthService();
export const authorizeTwitterForTask = twitterAuthService.authorizeForTask;
export const completeTwitterTask = twitterAuthService.completeTwitterTask;
