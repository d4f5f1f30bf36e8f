import { useMemo } from "react";
import { View } from "react-native";
import { z } from "zod";
import { useTranslation } from "@/i18n/i18n";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { WalletDetails } from "./WalletDetails";

const walletSchema = z.object({
  walletId: z.string(),
  walletName: z.string(),
  accounts: z.array(z.object({ address: z.string(), addressFormat: z.string() })),
});

function parseWallet(json = "") {
  try {
    return walletSchema.parse(JSON.parse(json));
  } catch {
    return undefined;
  }
}

export function WalletDetailsScreen() {
  const { t } = useTranslation("walletDetails");
  const params = useRouteParams<{ wallet?: string }>();
  const wallet = useMemo(() => parseWallet(params.wallet), [params.wallet]);
  if (wallet) return <WalletDetails key={wallet.walletId} wallet={wallet} />;
  return (
    <SafeArea className="bg-background" header={<NavigationHeader type="back" />}>
      <View className="flex-1 items-center justify-center">
        <ThemedText>{t("notFound")}</ThemedText>
      </View>
    </SafeArea>
  );
}
