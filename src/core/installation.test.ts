import type * as Device from "./deviceManager";
import type * as Keys from "./keys/keyService";
import type * as Session from "./session/tokenManager";

type Items = Record<string, string>;
const mockStores = { plain: {} as Items, secure: {} as Items, isLocked: false };

jest.mock("@/device/keyValueStore", () => ({
  async getItem(key: string) {
    if (mockStores.isLocked) throw new Error("The phone is locked");
    return mockStores.plain[key] ?? null;
  },
  setItem: async (key: string, text: string) => void (mockStores.plain[key] = text),
  removeItem: async (key: string) => void delete mockStores.plain[key],
}));
jest.mock("@/device/secureStore", () => ({
  getItem: async (key: string) => mockStores.secure[key] ?? null,
  setItem: async (key: string, text: string) => void (mockStores.secure[key] = text),
  removeItem: async (key: string) => void delete mockStores.secure[key],
}));

jest.mock("./keys/client", () => ({
  createKeyClient: () => ({ getUser: async () => null, getWallets: async () => [] }),
}));

const claims = { public_key: "1", session_type: "2", organization_id: "3", user_id: "ann" };
const token = `.${btoa(JSON.stringify({ ...claims, exp: Date.now() }))}`;
const left = {
  "zorvi.user_credentials": JSON.stringify({ accessToken: "a", refreshToken: "r", userId: "ann" }),
  "zorvi.key_session.default": JSON.stringify({ token, privateKey: "4" }),
};

/** Starts the app, and says who is signed in at the backend and at the key service. */
async function start() {
  let device!: typeof Device;
  let session!: typeof Session;
  let keys!: typeof Keys;
  jest.isolateModules(() => {
    session = require("./session/tokenManager");
    keys = require("./keys/keyService");
    device = require("./deviceManager");
  });
  const stop = keys.keyService.start();
  await session.tokenManager.initialize();
  await new Promise((done) => setTimeout(done, 20));
  stop();
  return {
    users: [session.tokenManager.getCredentials(), keys.keyService.getState().session].map(
      (record) => record?.userId,
    ),
    deviceId: device.deviceManager.getDeviceIdSync(),
  };
}

test("a deleted app's session is gone when the app is installed again", async () => {
  Object.assign(mockStores, { plain: {}, secure: { ...left } });
  const { users, deviceId } = await start();
  expect([users, mockStores.secure]).toEqual([[undefined, undefined], {}]);
  expect(mockStores.plain).toEqual({ "@zorvi/device_id": deviceId });

  mockStores.secure = { ...left };
  expect(await start()).toEqual({ users: ["ann", "ann"], deviceId });
});

test("a storage that can't be read ends no session", async () => {
  Object.assign(mockStores, { plain: {}, secure: { ...left }, isLocked: true });
  expect((await start()).users).toEqual(["ann", "ann"]);
});
