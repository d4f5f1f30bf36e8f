import { createCredentialStore } from "./credentialStore";
import { TokenManager, type RefreshReply, type UserCredential } from "./tokenManager";

const ann: UserCredential = {
  accessToken: "ann-1",
  refreshToken: "ann-refresh-1",
  expiresIn: 3600,
  tokenType: "Bearer",
  userId: "ann",
  organizationId: "ann's keys",
};
const bo: UserCredential = {
  ...ann,
  accessToken: "bo-1",
  refreshToken: "bo-refresh-1",
  userId: "bo",
};
const renewed: RefreshReply = {
  accessToken: "ann-2",
  refreshToken: "ann-refresh-2",
  expiresIn: 1800,
  tokenType: "Bearer",
};

/** A secure store that writes slowly but removes at once, as some phones do. */
function device() {
  const items = new Map<string, string>();
  const secure = {
    getItem: async (key: string) => items.get(key) ?? null,
    setItem: async (key: string, text: string) => {
      await new Promise((done) => setTimeout(done, 10));
      items.set(key, text);
    },
    removeItem: async (key: string) => void items.delete(key),
  };
  const plain = { ...secure, getItem: async () => null };
  const start = () => new TokenManager(createCredentialStore(secure, plain));
  const stored = () => JSON.parse(items.get("zorvi.user_credentials") ?? "null");
  return { start, stored, secure };
}

/** A signed-in token manager whose refresh calls the test answers by hand. */
async function signedIn() {
  const phone = device();
  const manager = phone.start();
  await manager.setCredentials(ann);
  const asked: { token: string; answer(reply: RefreshReply): void; fail(error: unknown): void }[] =
    [];
  manager.setRefreshTokenCallback(
    (token) => new Promise((answer, fail) => void asked.push({ token, answer, fail })),
  );
  const notified: (string | undefined)[] = [];
  manager.addListener((record) => notified.push(record?.accessToken));
  await new Promise(setImmediate);
  notified.length = 0;
  return { ...phone, manager, asked, notified };
}

const soon = () => new Promise(setImmediate);

test("a renewal is shared, keeps the user's identity, and is stored", async () => {
  const { manager, asked, notified, stored } = await signedIn();
  const both = [manager.forceRefresh(), manager.forceRefresh()];
  await soon();
  expect(asked.map(({ token }) => token)).toEqual(["ann-refresh-1"]);
  const began = Math.floor(Date.now() / 1000);
  asked[0]!.answer(renewed);
  const [first, second] = await Promise.all(both);
  expect(first).toBe(second);
  expect(first).toMatchObject({ ...renewed, userId: "ann", organizationId: "ann's keys" });
  expect(first!.expiresAt! - began - 1800).toBeLessThanOrEqual(1);
  expect([stored(), notified]).toEqual([first, ["ann-2"]]);
  expect(manager.getRefreshPromise()).toBeNull();
});

test("a caller joins a renewal that is still being stored", async () => {
  const { manager, asked } = await signedIn();
  const first = manager.forceRefresh();
  await soon();
  asked[0]!.answer(renewed);
  await soon();
  expect(manager.getCredentials()!.accessToken).toBe("ann-2");
  expect(manager.forceRefresh()).toBe(first);
  await first;
  expect(asked).toHaveLength(1);
});

test("a reply without a new refresh token leaves the old one in use", async () => {
  const { manager, asked } = await signedIn();
  const renewal = manager.forceRefresh();
  await soon();
  asked[0]!.answer({ ...renewed, refreshToken: undefined });
  expect((await renewal)!.refreshToken).toBe("ann-refresh-1");
});

test.each([
  ["the backend refuses the token", { code: 401, message: "Ended" }, 1, null],
  ["a gateway refuses it without a word", { response: { status: 401 } }, 1, null],
  ["the network is down", new TypeError("Network request failed"), 2, "ann-1"],
  ["too many ask", { code: 429 }, 2, "ann-1"],
  ["the backend stumbles", { code: 500, message: "Internal server error" }, 2, "ann-1"],
  ["there is maintenance", { status: "maintenance", response: { status: 503 } }, 2, "ann-1"],
])("when %s", async (_, failure, calls, kept) => {
  const { manager, stored, notified } = await signedIn();
  const refresh = jest.fn().mockRejectedValue(failure);
  manager.setRefreshTokenCallback(refresh);
  await expect(manager.forceRefresh()).rejects.toBe(failure);
  expect(refresh).toHaveBeenCalledTimes(calls);
  expect([manager.getCredentials()?.accessToken ?? null, stored()?.accessToken ?? null]).toEqual([
    kept,
    kept,
  ]);
  expect(notified).toEqual(kept ? [] : [undefined]);
});

test("a renewal that fails on the network is retried once after a delay", async () => {
  const { manager } = await signedIn();
  const times: number[] = [];
  manager.setRefreshTokenCallback(async () => {
    times.push(performance.now());
    if (times.length === 1) throw new TypeError("fetch failed");
    return renewed;
  });
  expect((await manager.forceRefresh())!.accessToken).toBe("ann-2");
  expect(times[1]! - times[0]!).toBeGreaterThan(75);
});

describe("the session changes during its renewal", () => {
  const answers = [
    ["new tokens", (call: any) => call.answer(renewed)],
    ["a refusal", (call: any) => call.fail({ code: 401 })],
    ["a failure", (call: any) => call.fail(new TypeError("Network request failed"))],
  ] as const;
  const changes = [
    ["nobody is", null],
    ["another user is", bo],
  ] as const;
  const cases = changes.flatMap(([who, next]) =>
    answers.map(([what, answer]) => [who, what, next, answer] as const),
  );

  test.each(cases)("%s signed in when %s arrive", async (_, __, next, answer) => {
    const { manager, asked, notified, stored } = await signedIn();
    const renewal = manager.forceRefresh();
    await soon();
    await manager.setCredentials(next);
    const held = manager.getCredentials();
    expect(manager.getRefreshPromise()).toBeNull();
    answer(asked[0]);
    expect(await renewal).toBe(held);
    expect([manager.getCredentials(), stored()]).toEqual([held, held]);
    expect(notified).toEqual([next?.accessToken]);
    expect(asked).toHaveLength(1);
  });

  test("the next user's renewal doesn't wait for a hanging one", async () => {
    const { manager, asked } = await signedIn();
    void manager.forceRefresh();
    await soon();
    await manager.setCredentials(bo);
    const renewal = manager.forceRefresh();
    await soon();
    asked[1]!.answer({ ...renewed, accessToken: "bo-2" });
    expect(await renewal).toMatchObject({ accessToken: "bo-2", userId: "bo" });
  });

  test("a sign-out overtakes the storing of new tokens", async () => {
    const { manager, asked, notified, stored } = await signedIn();
    const renewal = manager.forceRefresh();
    await soon();
    asked[0]!.answer(renewed);
    await soon();
    await manager.clearCredentials();
    expect(await renewal).toBeNull();
    expect([stored(), notified]).toEqual([null, [undefined]]);
  });

  test("a sign-out between the two attempts ends the renewal", async () => {
    const { manager, asked } = await signedIn();
    const renewal = manager.forceRefresh();
    await soon();
    asked[0]!.fail(new TypeError("Network request failed"));
    await soon();
    await manager.clearCredentials();
    expect(await renewal).toBeNull();
    expect(asked).toHaveLength(1);
  });
});

test("a sign-out's last requests still get a fresh token, which isn't stored", async () => {
  const { manager, asked, stored } = await signedIn();
  const underWay = manager.forceRefresh();
  await soon();
  await manager.clearStorageOnly();
  asked[0]!.answer(renewed);
  expect(await underWay).toMatchObject({ accessToken: "ann-2" });
  expect([manager.getCredentials()?.accessToken, stored()]).toEqual(["ann-2", null]);
  await manager.clearCredentials();
  await manager.setCredentials(bo);
  expect(stored()).toMatchObject(bo);
});

test("a slow first read does not restore the previous user", async () => {
  const { start, secure, stored } = device();
  await secure.setItem("zorvi.user_credentials", JSON.stringify(ann));
  const manager = start();
  const notified: (string | undefined)[] = [];
  manager.addListener((record) => notified.push(record?.userId));
  await Promise.all([manager.initialize(), manager.setCredentials(bo)]);
  expect([manager.getCredentials()!.userId, stored().userId]).toEqual(["bo", "bo"]);
  expect(new Set(notified)).toEqual(new Set(["bo"]));
});

test("a listener that throws affects neither the others nor the session", async () => {
  const { manager, notified } = await signedIn();
  manager.addListener(() => {
    throw new Error("A screen broke");
  });
  const later = jest.fn();
  manager.addListener(later);
  await manager.clearCredentials();
  expect(notified).toEqual([undefined]);
  expect(later).toHaveBeenLastCalledWith(null);
});

describe("expiry", () => {
  afterEach(() => jest.restoreAllMocks());

  test.each([
    [0, "authenticated", false],
    [3299, "authenticated", false],
    [3300, "authenticated", true],
    [3599, "authenticated", true],
    [3600, "expired", true],
  ])("%d seconds into a token of 3600", async (seconds, state, due) => {
    const clock = jest.spyOn(Date, "now").mockReturnValue(1_700_000_000_000);
    const { start } = device();
    const before = start();
    await before.setCredentials(ann);
    clock.mockReturnValue(1_700_000_000_000 + seconds * 1000);
    expect([before.shouldRefresh(), before.isAuthenticated()]).toEqual([due, state !== "expired"]);

    const restarted = start();
    expect(restarted.getLoginState()).toBe("checking");
    await restarted.initializeLoginState();
    expect([restarted.getLoginState(), restarted.shouldRefresh()]).toEqual([state, due]);
  });

  test("a renewal that doesn't tell the lifetime isn't repeated before each request", async () => {
    const manager = device().start();
    await manager.setCredentials(ann);
    manager.setRefreshTokenCallback(async () => ({ ...renewed, expiresIn: null }) as never);
    await manager.forceRefresh();
    expect(manager.shouldRefresh()).toBe(false);
  });

  test("a token of unknown age is used until the backend refuses it", async () => {
    const manager = device().start();
    await manager.setCredentials({ ...ann, expiresIn: 0 });
    expect([manager.isAuthenticated(), manager.shouldRefresh()]).toEqual([true, false]);
  });
});

test("a key store that is busy for a moment at the start signs nobody out", async () => {
  const { start, secure } = device();
  await start().setCredentials(ann);
  const read = jest.spyOn(secure, "getItem").mockRejectedValue(new Error("The key store is busy"));
  jest.useFakeTimers();
  const restarted = start();
  const isRead = restarted.initialize();
  await jest.advanceTimersByTimeAsync(3500);
  read.mockRestore();
  await jest.advanceTimersByTimeAsync(500);
  await isRead;
  jest.useRealTimers();
  expect(restarted.getCredentials()).toMatchObject(ann);
});
