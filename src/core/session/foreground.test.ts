import { focusManager, QueryClient, QueryObserver } from "@tanstack/react-query";
import { followAppState } from "./foreground";
import { tokenManager } from "./tokenManager";

const refresh = jest.fn();
let time = Date.now();

beforeEach(async () => {
  jest.spyOn(Date, "now").mockImplementation(() => time);
  tokenManager.setRefreshTokenCallback(refresh.mockReset().mockResolvedValue({ accessToken: "b" }));
  await tokenManager.setCredentials({
    accessToken: "a",
    refreshToken: "r",
    expiresIn: 400,
    tokenType: "Bearer",
    userId: "ann",
  });
});
afterEach(() => jest.restoreAllMocks());

test.each([
  ["9.999 s away", [["background", 9_999]], 95, 0],
  ["10 s away", [["background", 10_000]], 95, 1],
  [
    "10 s away in two steps",
    [
      ["inactive", 9_000],
      ["background", 1_000],
    ],
    95,
    1,
  ],
  ["a token that is still fresh", [["background", 20_000]], 0, 0],
] as const)("back after %s", async (_, absences, before, renewals) => {
  const follow = followAppState("active", 10_000);
  time += before * 1000;
  for (const [state, duration] of absences) {
    await follow(state);
    expect(focusManager.isFocused()).toBe(state === "inactive");
    time += duration;
  }
  await follow("active");
  expect(focusManager.isFocused()).toBe(true);
  expect(refresh).toHaveBeenCalledTimes(renewals);
});

test.each([
  [
    "what covers an iPhone's app for a moment, such as Face ID, reads nothing anew",
    "active",
    [
      ["inactive", 1],
      ["active", 1],
      ["inactive", 1],
      ["background", 1],
      ["active", 2],
    ],
  ],
  ["the return to an app that was left while it started reads anew", "background", [["active", 2]]],
] as const)("%s", async (_, first, states) => {
  focusManager.setFocused(undefined);
  const client = new QueryClient();
  client.mount();
  const follow = followAppState(first, 10_000);
  const read = jest.fn(async () => "balance");
  const stopReading = new QueryObserver(client, { queryKey: ["a"], queryFn: read }).subscribe(
    () => {},
  );
  await new Promise(setImmediate);
  for (const [state, reads] of states) {
    await follow(state);
    await new Promise(setImmediate);
    expect(read).toHaveBeenCalledTimes(reads);
  }
  stopReading();
  client.clear();
  client.unmount();
});
