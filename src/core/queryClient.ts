import { onlineManager, QueryClient } from "@tanstack/react-query";
import { onNetworkChange } from "@/device/network";

onlineManager.setEventListener(onNetworkChange);

const retryDelay = (retry: number) => Math.min(1000 * 2 ** retry, 30_000);

/** Without a network everything fails as usual: what waited for one would be sent when nobody expects it any more. */
const networkMode = "always";

/** As `refetchInterval`: what couldn't be read is asked for again every few seconds. */
export const untilRead = ({ state }: { state: { status: string } }) =>
  state.status === "error" && 5000;

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      networkMode,
      retry: 3,
      retryDelay,
      staleTime: 60_000,
      gcTime: 600_000,
      refetchOnWindowFocus: true,
      refetchOnMount: true,
      refetchOnReconnect: "always",
    },
    // Whatever moves money or creates a record without an idempotency key sets `retry: false`.
    mutations: { networkMode, retry: 2, retryDelay },
  },
});
