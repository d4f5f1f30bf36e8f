import { readLogFile } from "@/device/logFiles";
import { getLogFilePaths, initializeLogger, logger } from "../logger";
import { queryClient } from "../queryClient";
import { store } from "../store";
import { syncSession } from "./AuthSyncProvider";
import { userIdAtom } from "./session";
import { tokenManager } from "./tokenManager";
import { onUserGone } from "./userState";

const user = (userId: string, refreshToken = userId) =>
  tokenManager.setCredentials({
    userId,
    refreshToken,
    accessToken: "access",
    expiresIn: 3600,
    tokenType: "Bearer",
  });

/** The user id that screens saw at each clearing. */
const seen: (string | null)[] = [];
onUserGone(() => {
  throw new Error("One part that fails must not keep the others");
});
onUserGone(() => void seen.push(store.get(userIdAtom)));

test("a user's state is cleared before the next user is shown", async () => {
  const stop = syncSession();
  await tokenManager.initializeLoginState();
  queryClient.setQueryData(["campaigns"], "for anybody");

  await user("ann");
  expect(queryClient.getQueryData(["campaigns"])).toBeDefined();
  queryClient.setQueryData(["card"], "Ann's");
  await user("ann", "renewed");
  expect(queryClient.getQueryData(["card"])).toBe("Ann's");
  expect(seen).toEqual([]);

  await user("bo");
  expect(queryClient.getQueryCache().getAll()).toEqual([]);
  await tokenManager.clearCredentials();
  await user("ann");
  expect(seen).toEqual(["ann", "bo"]);
  stop();
  queryClient.clear();
});

test("a log outlasts its user's session, but isn't left to the next user", async () => {
  const log = async () =>
    (await Promise.all((await getLogFilePaths()).map(readLogFile))).join("\n");
  jest.useFakeTimers({ doNotFake: ["queueMicrotask"] });
  const signIn = async (userId: string) => {
    await log();
    // A phone's clock may be set back.
    jest.setSystemTime(Date.now() - 60_000);
    await user(userId);
  };
  await initializeLogger();
  const stop = syncSession();
  await tokenManager.initializeLoginState();
  logger.info("Ann's code is refused");
  await signIn("ann");
  logger.info("Ann pays Bo");
  await user("ann", "renewed");
  await tokenManager.clearCredentials();
  await signIn("ann");
  expect(await log()).toMatch(/Ann's code is refused.*Ann pays Bo/s);

  await tokenManager.clearCredentials();
  logger.info("Bo's code is refused");
  await signIn("bo");
  expect(await log()).not.toMatch(/Ann/i);
  expect(await log()).toContain("Bo's code is refused");
  stop();
  jest.useRealTimers();
});
