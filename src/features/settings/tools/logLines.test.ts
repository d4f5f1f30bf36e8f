import { joinLogFiles, lastLines, levelOf } from "./logLines";

test.each([
  ["12:00 [INFO] it said [ERROR]", "ERROR"],
  ["12:00 [DEBUG] [WARN]", "WARN"],
  ["12:00 [DEBUG] start", "DEBUG"],
  ["    at send (pay.ts)", "DEFAULT"],
])("%s has the level %s", (line, level) => expect(levelOf(line)).toBe(level));

test("the last 500 lines that are not blank are kept, across files", () => {
  const file = (path: string) => ({
    path,
    text: Array.from({ length: 400 }, (_, line) => `${path}${line}\n  \n`).join(""),
  });
  const lines = lastLines([file("a"), file("b")]);
  expect([lines.length, lines[0], lines[100], lines.at(-1)]).toEqual([500, "a300", "b0", "b399"]);
});

test("the shared text has a heading for each file", () => {
  const files = [
    { path: "/a", text: "one" },
    { path: "/b", text: "two" },
  ];
  expect(joinLogFiles(files)).toBe("===== /a =====\none\n\n===== /b =====\ntwo");
});
