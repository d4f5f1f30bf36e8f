import { useRouter } from "expo-router";
import { useTranslation } from "@/i18n/i18n";
import { useRouteParams } from "@/ui/useRouteParams";
import { useBuy } from "../widget/useWidget";
import { MoneyOptionsScreen } from "./MoneyOptionsScreen";
import { offeredNetworks, useFiatSections } from "./sections";

export function DepositScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const params = useRouteParams<{ chainId?: string; symbol?: string }>();
  const { buy, isLoading } = useBuy();
  // The provider's token table knows the symbol only in capitals.
  const symbol = (params.symbol || "USDC").toUpperCase();

  const fiat = useFiatSections(symbol, {
    title: t("addMoney.ccOrBankTitle"),
    disabled: isLoading,
    onPress: () => buy({ chainId: params.chainId, symbol }),
  });
  const options = offeredNetworks(params.chainId).map(({ chainId, name, logo }) => ({
    imageSource: logo,
    title: t("addMoney.viaExistingWallet", { network: name }),
    onPress: () =>
      router.replace({ pathname: "/account/wallet-receive", params: { chainId, symbol } }),
  }));
  return (
    <MoneyOptionsScreen
      title={t("addMoney.howToAddTitle")}
      description={t("addMoney.howToAddDescription")}
      sections={[...fiat, { title: t("addMoney.digitalWalletsSection"), options }]}
    />
  );
}
