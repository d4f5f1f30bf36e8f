import { useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";

/** Returns a function that invalidates every query about an address's funds, e.g. after a payment. */
export function useRefreshBalances() {
  const client = useQueryClient();
  return useCallback(
    (owner: string) =>
      // All such queries have the owner's address in their key. Histories have it in lower case or in a list.
      client.invalidateQueries({
        predicate: ({ queryKey: [family, ...parts] }) =>
          family !== "smartAccount" &&
          parts.flat().some((part) => part === owner || part === owner.toLowerCase()),
      }),
    [client],
  );
}
