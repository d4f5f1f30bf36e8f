import { useAtomValue } from "jotai";
import { useMemo, useState } from "react";
import { isIntentDismissedAtom } from "@/features/accounts/onramperPersist";
import { selectActiveIntents } from "./model";
import { useOnramperIntents } from "./queries";
import { useFreshBalances } from "./useFreshBalances";
import { usePollInterval } from "./usePollInterval";

/** Polls until the newest `count` active intents have ended. */
function usePolledIntents(count: number) {
  const pollInterval = usePollInterval();
  const isDismissed = useAtomValue(isIntentDismissedAtom);
  const { data, dataUpdatedAt, isLoading } = useOnramperIntents({
    refetchInterval: ({ state }) =>
      pollInterval(
        selectActiveIntents(state.data, isDismissed)
          .slice(0, count)
          .map(({ status }) => status),
      ),
  });
  // A finished intent grows too old for a banner while the reply stays the same.
  const activeIntents = useMemo(
    () => selectActiveIntents(data, isDismissed, dataUpdatedAt),
    [data, isDismissed, dataUpdatedAt],
  );
  return { activeIntents, isLoading, isKnown: data !== undefined };
}

/** An order that completes while it is followed reloads the balances, so that they agree with its banner. */
export function useActiveIntents() {
  const { isKnown, ...polled } = usePolledIntents(Infinity);
  const completed = polled.activeIntents
    .flatMap(({ intent, status }) => (status === "completed" ? intent.id : []))
    .join();
  // The balances were loaded together with the first reply, and already hold what it calls completed.
  const [completedAtFirst, setCompletedAtFirst] = useState<string>();
  if (completedAtFirst === undefined && isKnown) setCompletedAtFirst(completed);
  useFreshBalances(completed === (completedAtFirst ?? completed) ? undefined : completed);
  return polled;
}

export function useRecentIntent() {
  const { activeIntents, isLoading } = usePolledIntents(1);
  const [newest] = activeIntents;
  return { intent: newest?.intent ?? null, status: newest?.status ?? "new", isLoading };
}
