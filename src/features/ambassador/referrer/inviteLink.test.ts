import { buildAmbassadorInviteLink, extractInviteCodeFromLink } from "./inviteLink";

test.each([
  ["  abc ", "abc"],
  ["a%20b", "a b"],
  ["50%", "50%"],
  [buildAmbassadorInviteLink("a/b-c_1"), "a/b-c_1"],
  ["https://localhost:4400/en/join/abc/more?utm=x#top", "abc"],
  [`Join my community! ${buildAmbassadorInviteLink("abc")}，快来`, "abc"],
  ["http://localhost:4400/join/", null],
  ["http://localhost:4400/Join/abc", null],
  ["http://localhost:4401/join/abc", null],
  ["http://localhost:4400@example.com/join/abc", null],
  ["join/abc", null],
  ["  ", null],
  [undefined, null],
])("%p holds the code %p", (text, code) => expect(extractInviteCodeFromLink(text)).toBe(code));
