import { useQueryClient, type QueryKey } from "@tanstack/react-query";
import { useMutation } from "@/core/useMutation";
import { retryTwice } from "./retry";

/**
 * A mutation that marks everything under one key, or several, stale. It does so after a failure too, because
 * the command may have landed all the same.
 */
export function useCommand<Input, Reply>(
  stale: QueryKey | ((input: Input) => QueryKey[]),
  send: (input: Input) => Promise<Reply>,
  retry: typeof retryTwice | false = retryTwice,
) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (input: Input) => send(input),
    retry,
    onSettled(_reply, _error, input) {
      for (const queryKey of typeof stale === "function" ? stale(input) : [stale]) {
        void client.invalidateQueries({ queryKey });
      }
    },
  });
}
