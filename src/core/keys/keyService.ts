import * as secureStore from "@/device/secureStore";
import { failureStatus } from "../api/errors";
import { createQueue } from "../async";
import { TURNKEY_API_URL } from "../constants";
import { withRetry, type TextStore } from "../textStore";
import type { KeyClient } from "./client";
import { readSessionToken, type KeySession } from "./session";

export interface KeyUser {
  id: string;
}

export interface WalletAccount {
  address: string;
  /** "ADDRESS_FORMAT_ETHEREUM" or "ADDRESS_FORMAT_SOLANA" for the accounts that the app uses. */
  addressFormat: string;
}

export interface Wallet {
  walletId: string;
  walletName: string;
  accounts: WalletAccount[];
}

export interface KeyState {
  /** "ready" once the session that the device keeps has been looked for. */
  clientState: "loading" | "ready";
  session: KeySession | undefined;
  /** Undefined until it is known; null when nobody is signed in. */
  user: KeyUser | null | undefined;
  /** Oldest first. */
  wallets: Wallet[];
  /** "empty" is the key service's word that there is no wallet; while it "failed" it is asked again. */
  walletsState: "loading" | "failed" | "empty" | "ready";
}

export interface RawPayload {
  /** The address whose key signs. */
  signWith: string;
  payload: string;
  encoding:
    | "PAYLOAD_ENCODING_HEXADECIMAL"
    | "PAYLOAD_ENCODING_EIP712"
    | "PAYLOAD_ENCODING_EIP7702_AUTHORIZATION";
  /** NO_OP for Ethereum, whose keys sign hashes; NOT_APPLICABLE for Solana, whose keys sign the payload. */
  hashFunction: "HASH_FUNCTION_NO_OP" | "HASH_FUNCTION_NOT_APPLICABLE";
}

/** Hexadecimal without "0x"; `v` is "00" or "01". */
export interface RawSignature {
  r: string;
  s: string;
  v: string;
}

export interface KeyServiceCallbacks {
  /** The session has ended by itself: nothing can be signed until the user has signed in again. */
  onSessionExpired?: ((sessionKey: string) => void) | undefined;
  onError?: ((error: unknown) => void) | undefined;
}

/** A session with the means to use it. */
interface Access {
  session: KeySession;
  client: Promise<KeyClient>;
  isLoading: boolean;
}

const sessionKey = "default";
const storageKey = `zorvi.key_session.${sessionKey}`;
const watchInterval = 5000;

const signedOut = {
  clientState: "ready",
  session: undefined,
  user: null,
  wallets: [],
  walletsState: "empty",
} satisfies Partial<KeyState>;

/** The vendor's packages are large, so they load when the first key is needed. */
const vendor = () => import("./client");

const createKeyPair = async () => (await vendor()).createKeyPair();

/**
 * The app's one way to the service that keeps the users' keys. A device may have them sign for as long
 * as it holds a session: a key pair of its own whose public half the backend registered at sign-in.
 */
export class KeyService {
  private state: KeyState = {
    clientState: "loading",
    session: undefined,
    user: undefined,
    wallets: [],
    walletsState: "loading",
  };
  private listeners = new Set<() => void>();
  private callbacks: KeyServiceCallbacks = {};
  private access: Access | undefined;
  /** Private halves of the key pairs whose sign-in is under way, by their public halves. */
  private newKeys = new Map<string, string>();
  /** Resolves to undefined when preparing failed; the sign-in then tries again and reports the error. */
  private preparedKeyPair:
    Promise<{ publicKey: string; privateKey: string } | undefined> | undefined;
  private restored: Promise<void> | undefined;
  private readonly stored: TextStore;
  /** A removal that overtook the write before it would leave the key of a user who has left. */
  private readonly inTurn = createQueue();

  constructor(store: TextStore = secureStore) {
    this.stored = withRetry(store);
  }

  getState = () => this.state;

  subscribe = (listener: () => void) => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };

  /** Takes up the session that the device keeps, and watches over it until the function it gives is called. */
  start(callbacks: KeyServiceCallbacks = {}) {
    this.callbacks = callbacks;
    void this.restore();
    // A phone that sleeps stops its timers, so none could be set for the moment of the expiry.
    const watch = setInterval(() => {
      void this.restore();
      this.endExpired();
      if (this.access && this.state.walletsState === "failed") void this.load(this.access);
    }, watchInterval);
    return () => {
      clearInterval(watch);
      this.callbacks = {};
    };
  }

  /**
   * Makes the next key pair ahead of time. The first one blocks a phone for about a second, because
   * `@noble/curves` builds its P-256 table, so the sign-in calls this while the user waits for the mail.
   */
  prepareSessionKeyPair() {
    this.preparedKeyPair ??= createKeyPair().catch(() => undefined);
  }

  /** Gives the public key that the backend registers at sign-in; the private one never leaves this service. */
  async createSessionKeyPair(): Promise<string> {
    const prepared = this.preparedKeyPair;
    this.preparedKeyPair = undefined;
    const { publicKey, privateKey } = (await prepared) ?? (await createKeyPair());
    this.newKeys.set(publicKey, privateKey);
    return publicKey;
  }

  /** Takes up the session that the backend opened for a key of `createSessionKeyPair`. */
  async storeSession(token: string): Promise<void> {
    await this.restore();
    const session = readSessionToken(token);
    const privateKey = this.newKeys.get(session.publicKey);
    if (!privateKey) throw new Error("The key session is for a key that this device didn't make");
    if (session.expirationSeconds <= 0) throw new Error("The key session has already expired");
    await this.inTurn(() => this.stored.setItem(storageKey, JSON.stringify({ token, privateKey })));
    this.newKeys.delete(session.publicKey);
    this.open(session, privateKey);
  }

  /** Rejects when there is none. */
  async clearSession(): Promise<void> {
    await this.restore();
    // A session that could not be read is removed too.
    if (!this.access && this.state.clientState === "ready")
      throw new Error("There is no key session to clear");
    await this.close();
  }

  async signRawPayload(payload: RawPayload): Promise<RawSignature> {
    await this.restore();
    this.endExpired();
    if (!this.access) throw new Error("There is no key session to sign with");
    return this.ask(this.access, (client) => client.signRawPayload(payload));
  }

  private restore() {
    if (this.state.clientState === "loading") this.restored ??= this.readStored();
    return this.restored;
  }

  private async readStored() {
    let text: string | null;
    try {
      text = await this.stored.getItem(storageKey);
    } catch (error) {
      // An unreadable session is not a missing one. `clientState` stays "loading", so that nobody is
      // signed out, and the next caller or the next tick of the watch reads again.
      this.restored = undefined;
      if (this.state.walletsState !== "failed") this.callbacks.onError?.(error);
      this.change({ walletsState: "failed" });
      return;
    }
    // A sign-in or sign-out during a repeated read knows better than the store did.
    if (this.state.clientState === "ready") return;
    try {
      if (text) {
        const { token, privateKey } = parse(text);
        const session = readSessionToken(token);
        if (session.expirationSeconds > 0) this.open(session, privateKey);
        else this.expire();
      }
    } catch (error) {
      this.callbacks.onError?.(error);
    }
    if (!this.access) this.change(signedOut);
  }

  private open(session: KeySession, privateKey: string) {
    const client = vendor().then(({ createKeyClient }) =>
      createKeyClient(TURNKEY_API_URL, session, privateKey),
    );
    this.access = { session, client, isLoading: false };
    this.change({
      clientState: "ready",
      session,
      user: undefined,
      wallets: [],
      walletsState: "loading",
    });
    void this.load(this.access);
  }

  private async load(access: Access) {
    if (access.isLoading) return;
    access.isLoading = true;
    try {
      const [user, wallets] = await this.ask(access, (client) =>
        Promise.all([client.getUser(), client.getWallets()]),
      );
      if (this.access !== access) return;
      this.change({ user, wallets, walletsState: wallets.length > 0 ? "ready" : "empty" });
    } catch (error) {
      if (this.access !== access) return;
      // One word about a long outage is enough.
      if (this.state.walletsState !== "failed") this.callbacks.onError?.(error);
      this.change({ walletsState: "failed" });
    } finally {
      access.isLoading = false;
    }
  }

  private async ask<Answer>(access: Access, question: (client: KeyClient) => Promise<Answer>) {
    const client = await access.client;
    if (this.access !== access) throw new Error("The key session has ended");
    try {
      return await question(client);
    } catch (error) {
      // The service no longer knows the session, whatever this device's clock says.
      if (failureStatus(error) === 401 && this.access === access) this.expire();
      throw error;
    }
  }

  private endExpired() {
    if (this.access && this.access.session.expiry * 1000 <= Date.now()) this.expire();
  }

  private expire() {
    this.close().catch((error: unknown) => this.callbacks.onError?.(error));
    this.callbacks.onSessionExpired?.(sessionKey);
  }

  private close() {
    this.access = undefined;
    this.change(signedOut);
    return this.inTurn(() => this.stored.removeItem(storageKey));
  }

  private change(part: Partial<KeyState>) {
    this.state = { ...this.state, ...part };
    for (const listener of [...this.listeners]) listener();
  }
}

function parse(text: string) {
  try {
    return JSON.parse(text) as { token: string; privateKey: string };
  } catch {
    // The parser's message would quote the private key.
    throw new Error("The stored key session can't be read");
  }
}

export const keyService = new KeyService();
