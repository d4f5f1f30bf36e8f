import { useFocusEffect, useRouter } from "expo-router";
import { useCallback } from "react";

interface RedirectToOutcomeProps {
  to: "/luckydraw/claim/winners" | "/luckydraw/claim/unable-claim";
  code: string;
}

/** Replaces the screen once it has the focus. Expo Router's `Redirect` would do so on every countdown tick. */
export function RedirectToOutcome({ to, code }: RedirectToOutcomeProps) {
  const router = useRouter();
  useFocusEffect(
    useCallback(() => router.replace({ pathname: to, params: { code } }), [router, to, code]),
  );
  return null;
}
