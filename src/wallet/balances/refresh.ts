import { useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";

/** Has whatever tells of an address' funds read again, after a payment or the attempt of one. */
export function useRefreshBalances() {
  const client = useQueryClient();
  return useCallback(
    (owner: string) =>
      // The keys of all such queries name the owner.
      client.invalidateQueries({
        predicate: ({ queryKey: [family, ...parts] }) =>
          family !== "smartAccount" && parts.includes(owner),
      }),
    [client],
  );
}
