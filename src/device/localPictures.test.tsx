import { join } from "node:path";
import type * as LocalPictures from "./localPictures";

const mockDisk = new Set(["cache/Camera", "cache/downloads"]);
jest.mock("expo-file-system", () => {
  class Entry {
    path: string;
    exists: boolean;
    constructor(...parts: string[]) {
      this.path = parts.join("/");
      this.exists = mockDisk.has(this.path);
    }
    delete() {
      if (!mockDisk.delete(this.path)) throw new Error("No such folder");
    }
  }
  return { Directory: Entry, File: Entry, Paths: { cache: "cache" } };
});

const phone = require(join(__dirname, "localPictures.ts")) as typeof LocalPictures;

test("a phone deletes its picture folders, also when one was never created", () => {
  phone.deletePictures();
  expect([...mockDisk]).toEqual(["cache/downloads"]);
});

test("a missing picture is a failure, not an empty file", async () => {
  await expect(phone.readPictureInfo("cache/gone.jpg")).rejects.toThrow("can't be read");
});
