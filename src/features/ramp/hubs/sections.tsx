import { useRouter } from "expo-router";
import { useAtomValue } from "jotai";
import { View } from "react-native";
import { ONRAMPER_FAQ_URL } from "@/core/constants";
import { lastSeenIntentCountAtom } from "@/features/accounts/onramperPersist";
import { useTranslation } from "@/i18n/i18n";
import { History } from "@/ui/icons/history";
import { HistoryMark } from "@/ui/icons/historyMark";
import { IcFaq } from "@/ui/icons/icFaq";
import { IcWallet } from "@/ui/icons/icWallet";
import { useWalletAddresses } from "@/wallet/addresses";
import { getDefaultChainId, getSolanaChainId } from "@/wallet/chains";
import { IconButton } from "../IconButton";
import { useOnramperIntents } from "../intents/queries";
import { networkOf } from "../networks";
import { openOutside } from "../openOutside";
import type { MoneyOption, MoneySection } from "./MoneyOptionsScreen";

/** The networks on offer: the chosen one, or both when none is chosen. */
export const offeredNetworks = (chosen: string | undefined) =>
  [getDefaultChainId(), getSolanaChainId()]
    .filter((chainId) => !chosen || chainId === chosen)
    .map((chainId) => ({ chainId, ...networkOf(chainId) }));

export const isUsdc = (symbol: string) => symbol.toUpperCase() === "USDC";

/** The section that leads to the provider. It trades only USDC, so other tokens get none. */
export function useFiatSections(symbol: string, option: MoneyOption): MoneySection[] {
  const { t } = useTranslation();
  // The provider is told the wallet's address.
  const { isConnected } = useWalletAddresses();
  if (!isUsdc(symbol)) return [];
  const title = t("addMoney.fiatGatewaySection");
  const provider = { icon: IcWallet, ...option, disabled: option.disabled || !isConnected };
  return [{ title, headerRight: <FiatLinks />, options: [provider] }];
}

function FiatLinks() {
  const { t } = useTranslation();
  const router = useRouter();
  const count = useOnramperIntents().data?.length ?? 0;
  const hasUnseen = count > useAtomValue(lastSeenIntentCountAtom);
  return (
    <View className="-mr-3 flex-row">
      <IconButton
        icon={IcFaq}
        size={22}
        label={t("addMoney.help")}
        onPress={() => openOutside(ONRAMPER_FAQ_URL)}
      />
      <IconButton
        icon={hasUnseen ? HistoryMark : History}
        size={22}
        label={t("onramper.history.title")}
        onPress={() => router.push("/account/onramper/history")}
      />
    </View>
  );
}
