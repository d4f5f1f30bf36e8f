import { useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";

/** Returns a function that invalidates every query about an address's funds, e.g. after a payment. */
export function useRefreshBalances() {
  const client = useQueryClient();
  return useCallback(
    (owner: string) =>
      // All such queries have the owner's address in their key.
      client.invalidateQueries({
        predicate: ({ queryKey: [family, ...parts] }) =>
          family !== "smartAccount" && parts.includes(owner),
      }),
    [client],
  );
}
