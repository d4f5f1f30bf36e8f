import { focusManager } from "@tanstack/react-query";
import * as jotai from "jotai";
import type * as Clipboard from "./clipboard";

const mockDevice = { clipboard: "", isLocked: false, items: new Map<string, string>() };
jest.mock("@/device/clipboard", () => ({
  async copyText(text: string) {
    if (mockDevice.isLocked) throw new Error("denied");
    mockDevice.clipboard = text;
  },
}));
jest.mock("@/device/keyValueStore", () => ({
  getItem: async (key: string) => mockDevice.items.get(key) ?? null,
  setItem: async (key: string, text: string) => void mockDevice.items.set(key, text),
  removeItem: async (key: string) => void mockDevice.items.delete(key),
}));

const secret = "twelve words";
let stop = () => {};

/** Starts the app anew. What it kept in memory is gone, and so are its timers. */
async function start() {
  stop();
  jest.clearAllTimers();
  let app!: typeof Clipboard;
  jest.isolateModules(() => {
    jest.doMock("@tanstack/react-query", () => ({ focusManager }));
    jest.doMock("jotai", () => jotai);
    app = require("./clipboard");
  });
  stop = app.watchCopiedSecret();
  await pass(0);
  return app;
}
const pass = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);

/** The phone stops the timers of an app in the background. */
async function returnAfter(seconds: number) {
  focusManager.setFocused(false);
  jest.setSystemTime(Date.now() + seconds * 1000);
  focusManager.setFocused(true);
  await pass(0);
}

beforeEach(() => {
  jest.useFakeTimers();
  mockDevice.clipboard = "";
  mockDevice.items.clear();
});
afterEach(() => {
  stop();
  jest.useRealTimers();
});

test("a secret leaves the clipboard although the app was closed, and is never stored", async () => {
  await (await start()).copyToClipboard(secret, 45);
  await pass(0);
  expect(JSON.stringify([...mockDevice.items])).not.toContain(secret);
  await start();
  await pass(44);
  expect(mockDevice.clipboard).toBe(secret);
  await pass(1);
  expect(mockDevice.clipboard).toBe("");
  mockDevice.clipboard = "copied elsewhere";
  await start();
  expect(mockDevice.clipboard).toBe("copied elsewhere");
});

test("a return to the app clears what fell due meanwhile, and tries again after a failure", async () => {
  await (await start()).copyToClipboard(secret, 45);
  await returnAfter(44);
  expect(mockDevice.clipboard).toBe(secret);
  mockDevice.isLocked = true;
  await returnAfter(1);
  mockDevice.isLocked = false;
  await returnAfter(1);
  expect(mockDevice.clipboard).toBe("");
});

test("a later text stays, also after a restart and a sign-out", async () => {
  const app = await start();
  await app.copyToClipboard(secret, 45);
  await app.copyToClipboard("a link", -1);
  await pass(60);
  await (await start()).clearCopiedSecret();
  expect(mockDevice.clipboard).toBe("a link");
});

test("a sign-out clears a secret before its time", async () => {
  const app = await start();
  await app.copyToClipboard(secret, 45);
  await app.clearCopiedSecret();
  expect(mockDevice.clipboard).toBe("");
});
