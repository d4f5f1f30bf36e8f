import {
  useMutation as useQueryMutation,
  type DefaultError,
  type UseMutationOptions,
} from "@tanstack/react-query";
import { useRef } from "react";
import { signedInUserId } from "./session/tokenManager";

export interface MutationOptions<Data, Failure, Variables, Context> extends UseMutationOptions<
  Data,
  Failure,
  Variables,
  Context
> {
  /**
   * Required in this app, because a retry after a lost reply repeats what already happened.
   * Say `false` unless the request is idempotent.
   */
  retry: boolean | number | ((failureCount: number, error: Failure) => boolean);
}

/**
 * TanStack Query's hook, but the next user of the phone hears nothing of a reply that comes after its
 * user has signed out: `onSuccess` and `onError` are left out then. `onSettled` runs all the same, and the
 * promise of `mutateAsync` settles, because a spinner or a queue may wait for the end. Code that awaits it
 * goes on too, and compares `signedInUserId()` itself where the next user would learn something.
 */
export function useMutation<
  Data = unknown,
  Failure = DefaultError,
  Variables = void,
  Context = unknown,
>(options: MutationOptions<Data, Failure, Variables, Context>) {
  // One is enough: screens are mounted anew for each user.
  const sender = useRef<string>(undefined);
  const hasSenderLeft = () => !!sender.current && sender.current !== signedInUserId();
  return useQueryMutation<Data, Failure, Variables, Context>({
    ...options,
    onMutate(...started) {
      sender.current = signedInUserId();
      return options.onMutate?.(...started) as Context;
    },
    onSuccess: (...reply) => (hasSenderLeft() ? undefined : options.onSuccess?.(...reply)),
    onError: (...failure) => (hasSenderLeft() ? undefined : options.onError?.(...failure)),
  });
}
