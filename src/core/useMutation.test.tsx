import { QueryClient } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { tokenManager } from "./session/tokenManager";
import { withQueries } from "./testing/withQueries";
import { useMutation } from "./useMutation";

const client = new QueryClient();
afterEach(() => client.clear());

const signIn = (userId?: string) =>
  tokenManager.setCredentials(
    userId ? { userId, accessToken: "a", refreshToken: "r", expiresIn: 60, tokenType: "" } : null,
  );

test.each([
  ["tells the user who is still there", "ann", "ann", true],
  ["tells a user whom it has signed in", undefined, "ann", true],
  ["tells nobody after a sign-out", "ann", undefined, false],
  ["tells the next user nothing", "ann", "bo", false],
])("a late reply %s, and always ends the waiting", async (_, sender, receiver, isTold) => {
  const calls: string[] = [];
  let reply = () => {};
  const { result, rerender } = await renderHook(
    () =>
      useMutation({
        mutationFn: (outcome: string) =>
          new Promise<string>((resolve, reject) => {
            reply = () => (outcome === "done" ? resolve(outcome) : reject(new Error(outcome)));
          }),
        retry: false,
        onMutate: () => "context",
        onSuccess: (outcome, _variables, context) => void calls.push(outcome, context),
        onError: ({ message }, _variables, context) => void calls.push(message, context ?? ""),
        onSettled: () => void calls.push("settled"),
      }),
    { wrapper: withQueries(client) },
  );

  for (const outcome of ["done", "failed"]) {
    await signIn(sender);
    let end: Promise<unknown> | undefined;
    await act(() => void (end = result.current.mutateAsync(outcome).catch(() => {})));
    await signIn(receiver);
    // Every rendering hands the pending mutation new callbacks.
    await rerender({});
    expect(result.current.isPending).toBe(true);
    reply();
    await act(() => end);
    expect(calls.splice(0)).toEqual([...(isTold ? [outcome, "context"] : []), "settled"]);
    await waitFor(() => expect(result.current.isPending).toBe(false));
  }
});
