import { displayVersion } from "./version";

test.each([
  ["production", "1.2.3", "abc1234", "p 01.02-3:abc1234"],
  ["development", "2.10.0", "", "d 02.10"],
  ["preview", "1", "", "p 01.00"],
])("%s %s %s reads %s", (environment, version, commit, text) => {
  expect(displayVersion(environment, version, commit)).toBe(text);
});
