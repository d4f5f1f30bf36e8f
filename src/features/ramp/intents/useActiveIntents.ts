import { useAtomValue } from "jotai";
import { useMemo } from "react";
import { isIntentDismissedAtom } from "@/features/accounts/onramperPersist";
import { isTerminalStatus, selectActiveIntents } from "./model";
import { INTENT_POLL_MS, useOnramperIntents } from "./queries";

/** Polls while one of the newest `count` active intents is in progress. */
function usePolledIntents(count: number) {
  const isDismissed = useAtomValue(isIntentDismissedAtom);
  const { data, isLoading } = useOnramperIntents({
    refetchInterval: ({ state }) =>
      selectActiveIntents(state.data, isDismissed)
        .slice(0, count)
        .some(({ status }) => !isTerminalStatus(status)) && INTENT_POLL_MS,
  });
  const activeIntents = useMemo(() => selectActiveIntents(data, isDismissed), [data, isDismissed]);
  return { activeIntents, isLoading };
}

export const useActiveIntents = () => usePolledIntents(Infinity);

export function useRecentIntent() {
  const { activeIntents, isLoading } = usePolledIntents(1);
  const [newest] = activeIntents;
  return { intent: newest?.intent ?? null, status: newest?.status ?? "new", isLoading };
}
