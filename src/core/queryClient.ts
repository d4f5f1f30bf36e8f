import { onlineManager, QueryClient } from "@tanstack/react-query";
import { onNetworkChange } from "@/device/network";
import { isAnswer } from "./api/errors";
import { forgetChanges, readAfterChanges } from "./readAfterChanges";
import { isOnDemand, repeatFailedReads } from "./repeatFailedReads";

onlineManager.setEventListener(onNetworkChange);

const retryDelay = (retry: number) => Math.min(1000 * 2 ** retry, 30_000);

/** Requests fail while offline. If they were paused, they would go out when the user no longer expects it. */
const networkMode = "always";

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      networkMode,
      retry: (failures, error) =>
        failures < 3 && !isAnswer(error) && !globalThis.__ZORVI_MAINTENANCE__,
      retryDelay,
      staleTime: 60_000,
      gcTime: 600_000,
      refetchOnWindowFocus: (query) => !isOnDemand(query),
      refetchOnMount: true,
      refetchOnReconnect: (query) => !isOnDemand(query) && "always",
    },
    mutations: { networkMode, retryDelay },
  },
});
repeatFailedReads(queryClient);
readAfterChanges(queryClient);

/** The `meta` of a query that belongs to the app, not to a user. A sign-out leaves it running. */
export const outlivesUser = { outlivesUser: true };

/** Empties the cache at a sign-out. `clear()` would also detach the observers of app-wide queries. */
export function clearUserQueries(client = queryClient) {
  forgetChanges();
  client.removeQueries({ predicate: ({ meta }) => !meta?.["outlivesUser"] });
  client.getMutationCache().clear();
}
