import { router } from "expo-router";
import { memo } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { IcPlus } from "@/ui/icons/icPlus";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

/** Memoised, because its form renders again for every key of the amount. */
export const AddMoneyCard = memo(function AddMoneyCard({ tokenName }: { tokenName: string }) {
  const { t } = useTranslation("swap");
  return (
    <View className="mt-auto gap-2">
      <ThemedText type="Body/SM/Regular" className="text-neutral-600">
        {t("notEnoughUsdc")}
      </ThemedText>
      <Pressable
        role="button"
        onPress={() => router.push("/account/wallet/deposit")}
        className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-4 active:opacity-60"
      >
        <View className="flex-1 gap-1">
          <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
            {t("addMoney")}
          </ThemedText>
          <ThemedText type="Body/SM/Regular" className="text-neutral-700">
            {t("addMoneyDescription", { token: tokenName })}
          </ThemedText>
        </View>
        <View className="size-10 items-center justify-center rounded-full bg-primary-100">
          <IcPlus className="size-5 text-primary-500" />
        </View>
      </Pressable>
    </View>
  );
});
