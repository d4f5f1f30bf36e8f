import { useHapticOnMount } from "@/core/haptics";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { goBack } from "@/ui/goBack";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { useTradedToken } from "../tradedToken";
import { StalledSwapIllustration } from "./illustrations";
import { failureTexts, isPurchase, type FailureParams } from "./outcomeTexts";
import { dismissToAccount, ResultPage } from "./ResultPage";
import { SwapSuccess } from "./SwapSuccessScreen";
import { useLateEnd } from "./useLateEnd";

/** A swap that failed, or one that is not confirmed yet and therefore must not be tried again. */
export function SwapFailedScreen() {
  const params = useRouteParams<FailureParams>();
  const { success, failure } = useLateEnd();
  if (success) return <SwapSuccess params={success} />;
  // The key lets a late failure play its own haptic.
  return <SwapFailure key={failure ? "late" : "first"} params={failure ?? params} />;
}

function SwapFailure({ params }: { params: FailureParams }) {
  const { t } = useTranslation("swap");
  const token = useTradedToken();
  const isPending = params.unconfirmed === "true";
  useHapticOnMount(isPending ? "warning" : "error");

  const error = String(params.error ?? "").trim();
  const leave = isPending ? () => dismissToAccount(token) : goBack;
  const retryLabel = t(isPurchase(params) ? "retryBuy" : "retrySell");
  return (
    <ResultPage
      {...failureTexts(params)}
      picture={<StalledSwapIllustration isPending={isPending} />}
      onClose={leave}
      buttons={
        <Button size="lg" className="bg-neutral-900" onPress={leave}>
          <Text>{isPending ? t("close") : retryLabel}</Text>
        </Button>
      }
    >
      {!!error && (
        <ThemedText type="Body/SM/Regular" className="text-center text-neutral-600">
          {error}
        </ThemedText>
      )}
    </ResultPage>
  );
}
