import {
  createHash,
  createPublicKey,
  generateKeyPairSync,
  randomBytes,
  randomUUID,
  sign,
  verify,
  type KeyObject,
} from "node:crypto";
import type { TurnkeyApiTypes as Api } from "@turnkey/http";
import type * as Ethereum from "viem/utils";
import { hour, minute } from "../clock";
import { exportBundle, importBundle } from "../keyBundles";
import { isValidPhrase, phraseFrom, walletFrom, walletOf, type Wallet } from "../keys";
import type { Person } from "../people";
import { Refusal, Reply, type Call, type Handler, type World } from "../world";

/** A device's session. The device holds the private half of its key. */
interface Session {
  person: Person;
  key: KeyObject;
  until: number;
}

interface HeldWallet {
  id: string;
  name: string;
  createdAt: number;
  keys: Wallet;
  /** The address formats of its accounts. Absent means Ethereum and Solana. */
  formats?: string[];
}

/** An error in Turnkey's format, with gRPC codes. */
class KeyRefusal extends Error {
  constructor(
    readonly status: 400 | 401 | 404,
    message: string,
  ) {
    super(message);
  }
  reply() {
    const code = { 400: 3, 401: 16, 404: 5 }[this.status];
    return new Reply(this.status, { code, message: this.message, details: [] });
  }
}

const month = 30 * 24 * 60 * 60;

/** A person's Turnkey ids, derived from their user id. */
const organizationOf = ({ id }: Person) => `0a9a7000${id.slice(8)}`;
const userOf = ({ id }: Person) => `005e7000${id.slice(8)}`;

const stampOf = (call: Call) => {
  try {
    const text = Buffer.from(call.headers["x-stamp"] ?? "", "base64url").toString();
    return JSON.parse(text) as { publicKey: string; scheme: string; signature: string };
  } catch {
    throw new KeyRefusal(401, "no valid authentication signature found for request");
  }
};

/** Reads a public key of 33 bytes on the curve P-256. */
function readKey(publicKey: unknown): KeyObject {
  const prefix = "3039301306072a8648ce3d020106082a8648ce3d030107032200";
  if (typeof publicKey !== "string" || !/^0[23][\da-f]{64}$/.test(publicKey)) {
    throw new Refusal(400, "sessionPublicKey is not a compressed P-256 key");
  }
  return createPublicKey({
    key: Buffer.from(prefix + publicKey, "hex"),
    format: "der",
    type: "spki",
  });
}

/** The 32-byte hash that an Ethereum account signs for a payload. */
function ethereumHash({ payload, encoding, hashFunction }: Api["v1SignRawPayloadIntentV2"]) {
  const { hashAuthorization, hashTypedData, isHex, size } =
    require("viem/utils") as typeof Ethereum;
  if (hashFunction !== "HASH_FUNCTION_NO_OP") throw new KeyRefusal(400, "invalid hash function");
  switch (encoding) {
    case "PAYLOAD_ENCODING_HEXADECIMAL": {
      const hash = `0x${payload.replace(/^0x/, "")}` as const;
      if (isHex(hash) && size(hash) === 32) return hash;
      throw new KeyRefusal(400, "a payload that is not hashed must have 32 bytes");
    }
    case "PAYLOAD_ENCODING_EIP712":
      return hashTypedData(JSON.parse(payload));
    case "PAYLOAD_ENCODING_EIP7702_AUTHORIZATION":
      return hashAuthorization(JSON.parse(payload));
    default:
      throw new KeyRefusal(400, "invalid payload encoding");
  }
}

const solanaMessage = ({ payload, encoding, hashFunction }: Api["v1SignRawPayloadIntentV2"]) => {
  if (hashFunction !== "HASH_FUNCTION_NOT_APPLICABLE") {
    throw new KeyRefusal(400, "invalid hash function");
  }
  if (encoding !== "PAYLOAD_ENCODING_HEXADECIMAL") {
    throw new KeyRefusal(400, "invalid payload encoding");
  }
  return Buffer.from(payload.replace(/^0x/, ""), "hex");
};

/** A passkey must have been created for the challenge that is registered with it. */
function checkAttestation({ challenge, attestation }: Api["v1AuthenticatorParamsV2"]) {
  let signed: { type?: string; challenge?: string };
  try {
    signed = JSON.parse(Buffer.from(attestation.clientDataJson, "base64url").toString());
  } catch {
    throw new KeyRefusal(400, "invalid authenticator attestation");
  }
  if (signed.type !== "webauthn.create" || signed.challenge !== challenge) {
    throw new KeyRefusal(400, "invalid authenticator attestation: challenge mismatch");
  }
}

/** A stand-in for Turnkey: it keeps the users' keys and signs for devices with a session. */
const service = (world: World) => {
  const sessions = new Map<string, Session>();
  const wallets = new Map<string, HeldWallet[]>();
  const authenticatorOwners = new Map<string, Person>();
  /** The import that each person has begun. */
  const imports = new Map<string, ReturnType<typeof importBundle>>();
  const tokenKey = generateKeyPairSync("ec", { namedCurve: "P-256" }).privateKey;
  const begin = world.clock.now();
  const settings = {
    /** How often a new activity is reported as pending before its result is told. */
    pendingReplies: 0,
  };
  /** By fingerprint. The same request again gets the same activity. */
  const activities = new Map<string, { done: Promise<Api["v1Activity"]>; replies: number }>();

  function walletsOf({ id }: Person): HeldWallet[] {
    const held = wallets.get(id) ?? [
      { id: randomUUID(), name: "Default Wallet", createdAt: begin, keys: walletOf(id) },
    ];
    wallets.set(id, held);
    return held;
  }

  /** Authenticates a request. Its stamp must come from a session of the organisation it names. */
  function authenticate(call: Call): Person {
    const { publicKey, scheme, signature } = stampOf(call);
    const session = sessions.get(publicKey);
    if (!session || organizationOf(session.person) !== call.body?.organizationId) {
      throw new KeyRefusal(401, "could not find public key in organization");
    }
    if (
      scheme !== "SIGNATURE_SCHEME_TK_API_P256" ||
      !verify("sha256", call.bytes, session.key, Buffer.from(signature, "hex"))
    ) {
      throw new KeyRefusal(401, "could not verify api key signature");
    }
    if (world.clock.now() >= session.until) throw new KeyRefusal(401, "expired api key");
    return session.person;
  }

  const stamped =
    <Input, Answer>(
      answer: (person: Person, input: Input, call: Call) => Answer | Promise<Answer>,
    ): Handler =>
    async (call) => {
      try {
        return await answer(authenticate(call), call.body as Input, call);
      } catch (error) {
        if (error instanceof KeyRefusal) return error.reply();
        throw error;
      }
    };

  const time = (milliseconds: number) => ({
    seconds: String(Math.floor(milliseconds / 1000)),
    nanos: String((milliseconds % 1000) * 1_000_000),
  });

  /** The handler of one activity type. */
  const activity = <Name extends keyof Api["v1Intent"]>(
    type: Api["v1ActivityType"],
    intentName: Name,
    run: (
      person: Person,
      intent: NonNullable<Api["v1Intent"][Name]>,
    ) => Api["v1Result"] | Promise<Api["v1Result"]>,
  ) =>
    stamped(
      async (
        person,
        request: { type: string; timestampMs?: string; parameters?: Api["v1Intent"][Name] },
        { bytes },
      ): Promise<Api["v1ActivityResponse"]> => {
        const { parameters } = request;
        if (request.type !== type || !parameters) throw new KeyRefusal(400, "bad request body");
        const age = world.clock.now() - Number(request.timestampMs);
        if (!(age <= hour && age >= -5 * minute)) throw new KeyRefusal(400, "invalid timestamp");

        async function start(): Promise<Api["v1Activity"]> {
          const result = await run(person, parameters!);
          const now = time(world.clock.now());
          return {
            id: randomUUID(),
            organizationId: organizationOf(person),
            status: "ACTIVITY_STATUS_COMPLETED",
            type,
            intent: { [intentName]: parameters },
            result,
            votes: [],
            fingerprint,
            canApprove: false,
            canReject: false,
            createdAt: now,
            updatedAt: now,
          };
        }
        const fingerprint = `sha256:${createHash("sha256").update(bytes).digest("hex")}`;
        const known = activities.get(fingerprint) ?? { done: start(), replies: 0 };
        activities.set(fingerprint, known);
        const activity = await known.done;
        if (known.replies++ >= settings.pendingReplies) return { activity };
        return { activity: { ...activity, status: "ACTIVITY_STATUS_PENDING", result: {} } };
      },
    );

  const accountsOf = (person: Person, wallet: HeldWallet): Api["v1WalletAccount"][] => {
    const account = (
      kind: Pick<Api["v1WalletAccount"], "curve" | "path" | "addressFormat" | "address">,
    ) => ({
      ...kind,
      walletAccountId: randomUUID(),
      organizationId: organizationOf(person),
      walletId: wallet.id,
      pathFormat: "PATH_FORMAT_BIP32" as const,
      createdAt: time(wallet.createdAt),
      updatedAt: time(wallet.createdAt),
    });
    return [
      account({
        curve: "CURVE_SECP256K1",
        path: "m/44'/60'/0'/0/0",
        addressFormat: "ADDRESS_FORMAT_ETHEREUM",
        address: wallet.keys.ethereum.address,
      }),
      account({
        curve: "CURVE_ED25519",
        path: "m/44'/501'/0'/0'",
        addressFormat: "ADDRESS_FORMAT_SOLANA",
        address: wallet.keys.solana.address,
      }),
    ].filter(({ addressFormat }) => wallet.formats?.includes(addressFormat) ?? true);
  };

  function addRequestedWallet(
    person: Person,
    { walletName: name, accounts }: Pick<Api["v1CreateWalletIntent"], "walletName" | "accounts">,
    phrase: string,
  ) {
    const held = walletsOf(person);
    if (held.some((other) => other.name === name || other.keys.phrase === phrase)) {
      throw new KeyRefusal(400, "a wallet with this name or seed already exists");
    }
    const wallet: HeldWallet = {
      id: randomUUID(),
      name,
      // The sandbox's clock can be set back, and a new wallet must not look like the oldest.
      createdAt: Math.max(world.clock.now(), held.at(-1)!.createdAt + 1),
      keys: walletFrom(phrase),
      formats: accounts.map(({ addressFormat }) => addressFormat),
    };
    held.push(wallet);
    const addresses = accountsOf(person, wallet).map(({ address }) => address);
    return { walletId: wallet.id, addresses };
  }

  function importedPhrase(person: Person, encryptedBundle: string) {
    let words: string[];
    try {
      words = imports.get(person.id)!.decrypt(encryptedBundle).trim().split(/\s+/);
    } catch {
      throw new KeyRefusal(400, "failed to decrypt the import bundle");
    }
    imports.delete(person.id);
    if (!isValidPhrase(words)) throw new KeyRefusal(400, "invalid mnemonic");
    return words.join(" ");
  }

  async function signature(person: Person, intent: Api["v1SignRawPayloadIntentV2"]) {
    for (const { keys } of walletsOf(person)) {
      if (intent.signWith === keys.ethereum.address) {
        const [, r = "", s = "", v] =
          /^0x(.{64})(.{64})(..)$/.exec(await keys.ethereum.sign(ethereumHash(intent))) ?? [];
        return { r, s, v: v === "1b" ? "00" : "01" };
      }
      if (intent.signWith === keys.solana.address) {
        const bytes = Buffer.from(keys.solana.sign(solanaMessage(intent))).toString("hex");
        return { r: bytes.slice(0, 64), s: bytes.slice(64), v: "00" };
      }
    }
    throw new KeyRefusal(404, "could not find any resource to sign with");
  }

  return {
    settings,
    organizationOf,
    ownerOfAuthenticator: (id: string) => authenticatorOwners.get(id),

    /**
     * Opens a session for a device's public key, and returns the token that the backend passes to
     * the app at sign-in.
     */
    openSession(person: Person, sessionPublicKey: string, { expiresIn = month } = {}): string {
      const key = readKey(sessionPublicKey);
      const until = world.clock.now() + expiresIn * 1000;
      sessions.set(sessionPublicKey, { person, key, until });
      const token = [
        { alg: "ES256", typ: "JWT" },
        {
          exp: Math.floor(until / 1000),
          public_key: sessionPublicKey,
          session_type: "SESSION_TYPE_READ_WRITE",
          user_id: userOf(person),
          organization_id: organizationOf(person),
        },
      ]
        .map((part) => Buffer.from(JSON.stringify(part)).toString("base64url"))
        .join(".");
      const proof = sign("sha256", Buffer.from(token), {
        key: tokenKey,
        dsaEncoding: "ieee-p1363",
      });
      return `${token}.${proof.toString("base64url")}`;
    },

    /** Imports another wallet from a recovery phrase. */
    addWallet(person: Person, name: string, phrase: string) {
      const createdAt = world.clock.now();
      walletsOf(person).push({ id: randomUUID(), name, createdAt, keys: walletFrom(phrase) });
    },

    routes: {
      "POST /keys/public/v1/query/whoami": stamped((person): Api["v1GetWhoamiResponse"] => ({
        organizationId: organizationOf(person),
        organizationName: person.email,
        userId: userOf(person),
        username: person.username,
      })),
      "POST /keys/public/v1/query/get_user": stamped(
        (person, { userId }: Api["v1GetUserRequest"]): Api["v1GetUserResponse"] => {
          if (userId !== userOf(person))
            throw new KeyRefusal(404, "no user found with the given ID");
          return {
            user: {
              userId,
              userName: person.username,
              userEmail: person.email,
              authenticators: [],
              apiKeys: [],
              userTags: [],
              oauthProviders: [],
              mfaPolicies: [],
              createdAt: time(begin),
              updatedAt: time(begin),
            },
          };
        },
      ),
      // Newest first: the service promises no order.
      "POST /keys/public/v1/query/list_wallets": stamped((person): Api["v1GetWalletsResponse"] => ({
        wallets: walletsOf(person)
          .map(({ id, name, createdAt }) => ({
            walletId: id,
            walletName: name,
            createdAt: time(createdAt),
            updatedAt: time(createdAt),
            exported: false,
            imported: false,
          }))
          .reverse(),
      })),
      "POST /keys/public/v1/query/list_wallet_accounts": stamped(
        (
          person,
          { walletId, paginationOptions }: Api["v1GetWalletAccountsRequest"],
        ): Api["v1GetWalletAccountsResponse"] => ({
          accounts: walletsOf(person)
            .filter(({ id }) => !walletId || id === walletId)
            .flatMap((wallet) => accountsOf(person, wallet))
            .slice(0, Number(paginationOptions?.limit ?? 10)),
        }),
      ),
      "POST /keys/public/v1/submit/sign_raw_payload": activity(
        "ACTIVITY_TYPE_SIGN_RAW_PAYLOAD_V2",
        "signRawPayloadIntentV2",
        async (person, intent) => ({ signRawPayloadResult: await signature(person, intent) }),
      ),
      "POST /keys/public/v1/submit/export_wallet": activity(
        "ACTIVITY_TYPE_EXPORT_WALLET",
        "exportWalletIntent",
        (person, { walletId, targetPublicKey }) => {
          const wallet = walletsOf(person).find(({ id }) => id === walletId);
          if (!wallet) throw new KeyRefusal(404, "no wallet found with the given ID");
          if (!/^04[\da-f]{128}$/.test(targetPublicKey)) {
            throw new KeyRefusal(400, "invalid target public key");
          }
          const phrase = Buffer.from(wallet.keys.phrase);
          const bundle = exportBundle(phrase, targetPublicKey, organizationOf(person));
          return { exportWalletResult: { walletId, exportBundle: bundle } };
        },
      ),
      "POST /keys/public/v1/submit/create_wallet": activity(
        "ACTIVITY_TYPE_CREATE_WALLET",
        "createWalletIntent",
        (person, intent) => ({
          createWalletResult: addRequestedWallet(person, intent, phraseFrom(randomBytes(16))),
        }),
      ),
      "POST /keys/public/v1/submit/init_import_wallet": activity(
        "ACTIVITY_TYPE_INIT_IMPORT_WALLET",
        "initImportWalletIntent",
        (person, { userId }) => {
          if (userId !== userOf(person))
            throw new KeyRefusal(404, "no user found with the given ID");
          const started = importBundle(organizationOf(person), userId);
          imports.set(person.id, started);
          return { initImportWalletResult: { importBundle: started.bundle } };
        },
      ),
      "POST /keys/public/v1/submit/import_wallet": activity(
        "ACTIVITY_TYPE_IMPORT_WALLET",
        "importWalletIntent",
        (person, intent) => {
          const phrase = importedPhrase(person, intent.encryptedBundle);
          return { importWalletResult: addRequestedWallet(person, intent, phrase) };
        },
      ),
      "POST /keys/public/v1/submit/create_authenticators": activity(
        "ACTIVITY_TYPE_CREATE_AUTHENTICATORS_V2",
        "createAuthenticatorsIntentV2",
        (person, { userId, authenticators }) => {
          if (userId !== userOf(person))
            throw new KeyRefusal(404, "no user found with the given ID");
          authenticators.forEach(checkAttestation);
          const authenticatorIds = authenticators.map(() => randomUUID());
          for (const id of authenticatorIds) authenticatorOwners.set(id, person);
          return { createAuthenticatorsResult: { authenticatorIds } };
        },
      ),
    },
  };
};

export default service;
