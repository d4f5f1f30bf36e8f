import type * as LogFiles from "./logFiles";

jest.mock("expo-file-system", () => {
  class File {
    size = 1;
    constructor(readonly uri: string) {}
    text = async () => `what is in ${this.uri}`;
  }
  class Directory {
    exists = true;
    list = () => ["b", "a"].map((name) => new File(`file:///data/logs/${name}.txt`));
  }
  return { File, Directory, Paths: {} };
});

test("log files are listed and read by paths without a scheme", async () => {
  const phone = jest.requireActual<typeof LogFiles>("./logFiles.ts");
  const paths = (await phone.listLogFiles()).map(({ path }) => path);
  expect(paths).toEqual(["/data/logs/a.txt", "/data/logs/b.txt"]);
  expect(await phone.readLogFile(paths[0]!)).toBe("what is in file:///data/logs/a.txt");
});
