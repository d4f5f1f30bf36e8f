import { router } from "expo-router";
import { View } from "react-native";
import { useGrowthVaultSummary } from "@/features/accounts/growth/queries";
import { GROWTH_ACCOUNTS } from "@/features/accounts/growthAccounts";
import { round, times } from "@/i18n/decimal";
import { useTranslation } from "@/i18n/i18n";
import { CryptoIcon } from "@/i18n/tokens";
import { Button } from "@/ui/Button";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { Image } from "@/ui/Image";
import { Pressable } from "@/ui/Pressable";
import { Separator } from "@/ui/Separator";
import { SectionTitle } from "@/ui/TabHeader";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { DrawCardsArt } from "../illustrations/prizes";

const openGrowthAccount = () =>
  router.push({ pathname: "/account/account-detail", params: { tab: "growth-1" } });

export function EarnMoneySection() {
  const { t } = useTranslation("earn");
  const { netApy } = useGrowthVaultSummary(GROWTH_ACCOUNTS[0]);
  const rate = netApy === null ? "--" : `${round(times(netApy, 100), 1)}%`;
  return (
    <View className="gap-3">
      <SectionTitle>{t("earnMoney")}</SectionTitle>
      <View className="gap-3 rounded-2xl bg-white p-4">
        <View className="flex-row items-center gap-2">
          <Image source={CryptoIcon.USDC} className="size-6" />
          <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
            {t("growthAccount")}
          </ThemedText>
        </View>
        <Separator className="bg-neutral-200" />
        <ThemedText type="Heading/SM/Semi-bold" className="text-neutral-900">
          {`${t("growthApyLabel")} `}
          <ThemedText type="Heading/SM/Semi-bold" className="text-primary">
            {rate}
          </ThemedText>
          {` ${t("growthApySuffix")}`}
        </ThemedText>
        <View className="-mt-1 flex-row items-end gap-4">
          <Description className="flex-1">{t("growthDescription")}</Description>
          <Button size="xsm" onPress={openGrowthAccount} className="bg-neutral-900 pr-2">
            <Text className="text-sm">{t("go")}</Text>
            <ChevronRight className="size-4 text-white" />
          </Button>
        </View>
      </View>
      <Pressable
        role="button"
        onPress={() => router.push("/play")}
        className="flex-row items-center gap-3 rounded-2xl bg-white p-4 active:opacity-80"
      >
        <DrawCardsArt width={44} height={53} />
        <View className="flex-1 gap-1">
          <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
            {t("daverizuzDrops")}
          </ThemedText>
          <Description>{t("daverizuzDescription")}</Description>
        </View>
        <ChevronRight className="size-4 text-neutral-600" />
      </Pressable>
    </View>
  );
}

function Description({ className = "", children }: { className?: string; children: string }) {
  return (
    <ThemedText type="Body/SM/Regular" className={`leading-5 text-neutral-600 ${className}`}>
      {children}
    </ThemedText>
  );
}
