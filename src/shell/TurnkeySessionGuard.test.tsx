import { act, render, waitFor } from "@testing-library/react-native";
import { KeyServiceProvider } from "@/core/keys/KeyServiceProvider";
import { AuthSyncProvider } from "@/core/session/AuthSyncProvider";
import { tokenManager } from "@/core/session/tokenManager";
import { useSandbox } from "@/core/testing/sandbox";
import session from "../../sandbox/services/session";
import { TurnkeySessionGuard } from "./TurnkeySessionGuard";

const sandbox = useSandbox();
const ignore = () => {};

test("a user without a key session at start is signed out, and only once", async () => {
  const credential = sandbox.world.use(session).signIn(sandbox.world.people[0]!);
  await tokenManager.setCredentials(credential);
  render(
    <KeyServiceProvider onSessionExpired={ignore} onError={ignore}>
      <TurnkeySessionGuard />
      <AuthSyncProvider>{null}</AuthSyncProvider>
    </KeyServiceProvider>,
  );
  await waitFor(() => expect(tokenManager.getCredentials()).toBeNull());

  await act(() => tokenManager.setCredentials(credential));
  expect(tokenManager.getCredentials()).toMatchObject(credential);
});
