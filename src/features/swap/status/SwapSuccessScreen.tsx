import { useQueryClient } from "@tanstack/react-query";
import { router } from "expo-router";
import { useEffect } from "react";
import { View } from "react-native";
import { handleOpenInBrowser } from "@/core/browser";
import { useHapticOnMount } from "@/core/haptics";
import { truncateAddress } from "@/core/text";
import { isPositive } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { IcExternalLink } from "@/ui/icons/icExternalLink";
import { Pressable } from "@/ui/Pressable";
import { SuccessTick } from "@/ui/SuccessTick";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { getBlockExplorerTxUrl, type ChainId } from "@/wallet/chains";
import { balanceKeys } from "@/wallet/queryKeys";
import { useTradedToken } from "../tradedToken";
import { isPurchase, successTexts, type SuccessParams } from "./outcomeTexts";
import { dismissToAccount, ResultPage } from "./ResultPage";

export function SwapSuccessScreen() {
  return <SwapSuccess params={useRouteParams<SuccessParams>()} />;
}

export function SwapSuccess({ params }: { params: SuccessParams }) {
  const { t } = useTranslation("swap");
  const { amount = "0", usd = "0", txHash, initFeeUsd, businessFee } = params;
  const traded = useTradedToken();
  const { token, chainId } = traded;
  const side = isPurchase(params) ? "buy" : "sell";
  useHapticOnMount("success", isPositive(amount) || isPositive(usd));

  const queryClient = useQueryClient();
  useEffect(() => {
    void queryClient.invalidateQueries({ queryKey: balanceKeys.portfolios });
    void queryClient.invalidateQueries({ queryKey: balanceKeys.chainAssets });
  }, [queryClient]);

  const close = () => dismissToAccount(traded);
  const tradeMore = () =>
    router.dismissTo({ pathname: `/account/swap/${side}`, params: { token, chainId } });

  return (
    <ResultPage
      {...successTexts(params)}
      picture={<SuccessTick />}
      onClose={close}
      buttons={
        <>
          <Button size="lg" className="bg-neutral-900" onPress={tradeMore}>
            <Text>{t(`${side}More`)}</Text>
          </Button>
          <Button size="lg" className="bg-neutral-200" onPress={close}>
            <Text className="text-neutral-900">{t("close")}</Text>
          </Button>
        </>
      }
    >
      <View className="items-center gap-1">
        {!!initFeeUsd && <Detail text={t("tokenInitFee", { fee: initFeeUsd })} />}
        {!!businessFee && <Detail text={t("businessFee", { fee: businessFee })} />}
        {!!txHash && <TransactionLink chainId={chainId} hash={txHash} />}
      </View>
    </ResultPage>
  );
}

const Detail = ({ text }: { text: string }) => (
  <ThemedText type="Body/SM/Regular" className="text-center text-neutral-600">
    {text}
  </ThemedText>
);

function TransactionLink({ chainId, hash }: { chainId: ChainId; hash: string }) {
  const { t } = useTranslation("swap");
  const url = getBlockExplorerTxUrl(chainId, hash);
  return (
    <Pressable
      role="link"
      onPress={() => url && void handleOpenInBrowser(url)}
      className="h-11 flex-row items-center gap-1.5 active:opacity-60"
    >
      <IcExternalLink className="size-4 text-neutral-600" />
      <Detail text={`${t("transaction")}:`} />
      <ThemedText type="Body/SM/Semi-bold" className="text-primary-700 underline">
        {truncateAddress(hash, { prefix: 6 })}
      </ThemedText>
    </Pressable>
  );
}
