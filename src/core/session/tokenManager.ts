import { failureStatus, rawMessageOf } from "../api/errors";
import { sleep } from "../async";
import { TOKEN_REFRESH_WINDOW } from "../constants";
import { logger } from "../logger";
import { createCredentialStore, type UserCredential } from "./credentialStore";

export type { UserCredential } from "./credentialStore";

export type LoginState = "checking" | "unauthenticated" | "expired" | "authenticated";

/** The reply to a refresh. Without a new refresh token the old one stays valid. */
export interface RefreshReply {
  accessToken: string;
  refreshToken?: string | undefined;
  expiresIn: number;
  tokenType: string;
}

type Listener<Value> = (value: Value) => void;

interface Renewal {
  /** Identifies the session that is being renewed. */
  refreshToken: string;
  outcome: Promise<UserCredential | null>;
}

const log = logger.child({ module: "tokenManager" });
const retryDelay = 80;
/** A phone's key store can be busy for a moment at the start. The splash screen waits this long. */
const firstReadTimeout = 4000;
const now = () => Math.floor(Date.now() / 1000);

/** A listener that throws must not keep the others from being called. */
function notify<Value>(listeners: Iterable<Listener<Value>>, value: Value) {
  for (const listener of [...listeners]) {
    try {
      listener(value);
    } catch (error) {
      log.error("A listener failed:", error);
    }
  }
}

/**
 * Owns the signed-in user's credentials: stores them, refreshes the access token and notifies
 * listeners.
 *
 * A sign-out or another sign-in can happen during a refresh. Sessions are therefore identified by
 * their refresh token, and a reply for a session that is no longer current is dropped.
 */
export class TokenManager {
  private credentials: UserCredential | null = null;
  private loginState: LoginState = "checking";
  private listeners = new Set<Listener<UserCredential | null>>();
  private stateListeners = new Set<Listener<LoginState>>();
  /** Counts the calls of `setCredentials`, so that an older call can tell that it was superseded. */
  private changes = 0;
  /** Counts sign-ins and sign-outs. A refresh goes on with the same session. */
  private session = 0;
  private firstRead: Promise<void> | undefined;
  private renewal: Renewal | undefined;
  /** True from `clearStorageOnly` until the next sign-in or the end of the sign-out. */
  private isLeaving = false;
  private refresh: ((refreshToken: string) => Promise<RefreshReply>) | undefined;

  constructor(private readonly stored = createCredentialStore()) {}

  getCredentials() {
    return this.credentials;
  }

  /** Differs from an earlier answer when somebody has signed in or out since. */
  getSession() {
    return this.session;
  }

  setCredentials(record: UserCredential | null) {
    this.session++;
    this.isLeaving = false;
    return this.hold(record);
  }

  private async hold(record: UserCredential | null) {
    const change = ++this.changes;
    this.credentials =
      record?.expiresIn && !record.expiresAt
        ? { ...record, expiresAt: now() + record.expiresIn }
        : record;
    this.updateLoginState();

    const held = this.credentials;
    try {
      if (!held) {
        await this.stored.remove();
        log.info("Credentials cleared from storage");
      } else if (!this.isLeaving) {
        await this.stored.save(held);
        log.info("Credentials saved to storage", { userId: held.userId });
      }
    } catch (error) {
      log.error("Failed to save credentials to storage:", error);
    }
    if (change === this.changes) notify(this.listeners, held);
  }

  clearCredentials() {
    return this.setCredentials(null);
  }

  /**
   * Removes the stored record but keeps the one in memory, for the last requests of a sign-out. A token
   * that is refreshed for them isn't stored either.
   */
  async clearStorageOnly() {
    this.isLeaving = true;
    try {
      await this.stored.remove();
    } catch (error) {
      log.error("Failed to clear storage:", error);
    }
  }

  /** Reads the stored record, once per run. */
  initialize() {
    this.firstRead ??= this.read();
    return this.firstRead;
  }

  private async read() {
    try {
      const record = (await this.load()) ?? null;
      log.info("Loading credentials from storage:", record ? "found" : "not found");
      // A sign-in or sign-out during the read makes its result out of date.
      if (!record || this.changes > 0) return;
      if (record.expiresIn && !record.expiresAt) log.warn("The stored credentials have no expiry");
      this.credentials = record;
      log.info("Credentials loaded successfully", {
        userId: record.userId,
        hasExpiresAt: Boolean(record.expiresAt),
        isExpired: this.isTokenExpired(),
      });
    } catch (error) {
      log.error("Failed to load credentials from storage:", error);
    }
  }

  private async load() {
    const interval = 250;
    for (let left = firstReadTimeout / interval; ; left--) {
      try {
        return await this.stored.load();
      } catch (error) {
        if (left === 0) throw error;
      }
      await sleep(interval);
    }
  }

  async initializeLoginState() {
    await this.initialize();
    this.updateLoginState();
  }

  getLoginState() {
    return this.loginState;
  }

  private updateLoginState() {
    const { accessToken, userId } = this.credentials ?? {};
    const state =
      !accessToken || !userId
        ? "unauthenticated"
        : this.isTokenExpired()
          ? "expired"
          : "authenticated";
    if (state === this.loginState) return;
    this.loginState = state;
    notify(this.stateListeners, state);
  }

  /** Calls the listener once the stored record has been read, and again on every change. */
  addListener(listener: Listener<UserCredential | null>) {
    return this.listen(this.listeners, listener, () => this.credentials);
  }

  addLoginStateListener(listener: Listener<LoginState>) {
    return this.listen(this.stateListeners, listener, () => this.loginState);
  }

  private listen<Value>(
    listeners: Set<Listener<Value>>,
    listener: Listener<Value>,
    current: () => Value,
  ) {
    listeners.add(listener);
    void this.initializeLoginState().then(() => {
      if (listeners.has(listener)) notify([listener], current());
    });
    return () => void listeners.delete(listener);
  }

  isTokenExpired() {
    const { expiresAt, refreshToken } = this.credentials ?? {};
    if (expiresAt) return now() >= expiresAt;
    log.warn(
      refreshToken
        ? "No token expiration time available, but have refresh token"
        : "No token expiration time and no refresh token, treating as expired",
    );
    return !refreshToken;
  }

  isTokenExpiring() {
    const expiresAt = this.credentials?.expiresAt;
    if (!expiresAt) return false;
    return now() >= expiresAt - TOKEN_REFRESH_WINDOW && now() < expiresAt;
  }

  shouldRefresh() {
    return (
      Boolean(this.credentials?.refreshToken) && (this.isTokenExpiring() || this.isTokenExpired())
    );
  }

  isAuthenticated() {
    const { accessToken, userId } = this.credentials ?? {};
    if (!accessToken || !userId) return false;
    if (!this.isTokenExpired()) return true;
    log.debug("Access token has expired, need to refresh");
    return false;
  }

  async checkAuthentication() {
    if (!this.credentials?.userId) return false;
    if (!this.shouldRefresh()) return this.isAuthenticated();
    log.info("Token expired/expiring, attempting refresh in checkAuthentication");
    try {
      if (!(await this.forceRefresh())) return false;
      log.info("Token refreshed successfully in checkAuthentication");
      return true;
    } catch (error) {
      log.warn("Token refresh failed in checkAuthentication:", error);
      return false;
    }
  }

  setRefreshTokenCallback(refresh: (refreshToken: string) => Promise<RefreshReply>) {
    this.refresh = refresh;
  }

  /** The current session's refresh, if one is running. */
  getRefreshPromise() {
    return this.renewal && this.holds(this.renewal.refreshToken) ? this.renewal.outcome : null;
  }

  private holds(refreshToken: string) {
    return this.credentials?.refreshToken === refreshToken;
  }

  /**
   * Refreshes the access token; concurrent callers share one request. Returns the credentials held
   * afterwards: null after a sign-out, or another user's after a new sign-in.
   */
  forceRefresh(): Promise<UserCredential | null> {
    const refreshToken = this.credentials?.refreshToken;
    if (!refreshToken) {
      log.warn("No refresh token available");
      return Promise.resolve(null);
    }
    const running = this.getRefreshPromise();
    if (running) {
      log.info("Refresh already in progress, reusing promise");
      return running;
    }
    const renewal: Renewal = {
      refreshToken,
      outcome: Promise.resolve()
        .then(() => this.renew(renewal))
        .finally(() => {
          if (this.renewal === renewal) this.renewal = undefined;
        }),
    };
    this.renewal = renewal;
    return renewal.outcome;
  }

  private async renew(renewal: Renewal) {
    try {
      return await this.attempt(renewal);
    } catch (error) {
      if (!this.holds(renewal.refreshToken)) throw error;
      log.warn("Retrying token refresh after failure", { delayMs: retryDelay });
      await sleep(retryDelay);
      return this.holds(renewal.refreshToken) ? this.attempt(renewal) : this.credentials;
    }
  }

  private async attempt(renewal: Renewal) {
    const sent = renewal.refreshToken;
    let reply: RefreshReply;
    try {
      if (!this.refresh) throw new Error("No refresh token or refresh callback available");
      log.info("Refreshing access token...");
      reply = await this.refresh(sent);
    } catch (error) {
      if (!this.holds(sent)) return this.credentials;
      await this.handleRefreshError(error);
      throw error;
    }
    if (!this.holds(sent)) return this.credentials;

    // A reply that doesn't tell the lifetime means the usual one.
    const expiresIn = reply.expiresIn || this.credentials!.expiresIn;
    const refreshToken = reply.refreshToken || sent;
    // The refresh counts as running until the record is stored, so callers must find it under the new
    // token.
    renewal.refreshToken = refreshToken;
    await this.hold({
      ...this.credentials!,
      accessToken: reply.accessToken,
      refreshToken,
      expiresIn,
      expiresAt: undefined,
      tokenType: reply.tokenType,
    });
    log.info("Token refresh successful", {
      expiresIn,
      expiresAt: this.credentials?.expiresAt,
      hasRefreshToken: Boolean(reply.refreshToken),
    });
    return this.credentials;
  }

  /** Only a rejected refresh token ends the session. Network and server errors do not. */
  private async handleRefreshError(error: unknown) {
    const statusCode = failureStatus(error);
    const message = rawMessageOf(error, "");
    log.error("Token refresh failed:", error, message);
    if (statusCode === 401) {
      log.warn("Token refresh failed (likely invalid/expired), clearing credentials", {
        statusCode,
        errorMessage: message,
      });
      await this.clearCredentials();
    } else if (
      statusCode === 429 ||
      /network|fetch|timeout|econnrefused/.test(message.toLowerCase())
    ) {
      log.warn(
        "Token refresh failed due to network/rate-limit error, keeping credentials for retry",
      );
    } else {
      log.warn("Token refresh failed (non-terminal), keeping credentials", {
        statusCode,
        errorMessage: message,
      });
    }
  }
}

export const tokenManager = new TokenManager();

/** Empty while nobody is signed in. Changes at once, and `userIdAtom` a moment later. */
export const signedInUserId = () => tokenManager.getCredentials()?.userId ?? "";
