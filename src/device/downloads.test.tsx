import { join } from "node:path";
import { fileURLToPath } from "node:url";
import type * as Downloads from "./downloads";

// Only the native side is played: addresses are joined by expo-file-system's own code.
jest.mock("expo-sharing", () => ({}));
jest.mock("expo-file-system", () => {
  const { PathUtilities } = require("../../node_modules/expo-file-system/src/pathUtilities");
  class Entry {
    uri: string;
    constructor(...parts: unknown[]) {
      this.uri = PathUtilities.join(...parts);
    }
    create() {}
    static downloadFileAsync = async (_url: string, target: Entry) => target;
  }
  return { Directory: Entry, File: Entry, Paths: { cache: "file:///app/cache/" } };
});

const { downloadFile } = require(join(__dirname, "downloads.ts")) as typeof Downloads;

test.each(["..%2F..%2Fx.pdf", "%2e%2e"])("on a phone %s stays inside the cache", async (name) => {
  const { uri } = await downloadFile("https://example.com/file", name);
  expect(fileURLToPath(uri)).toBe(`/app/cache/downloads/${name}`);
});
