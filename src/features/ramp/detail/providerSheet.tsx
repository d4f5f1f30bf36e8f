import { View } from "react-native";
import { ONRAMPER_SUPPORT_EMAIL, ONRAMPER_WEBSITE_URL } from "@/core/constants";
import { useTranslation } from "@/i18n/i18n";
import { IcEmail } from "@/ui/icons/icEmail";
import { IcExternalLink } from "@/ui/icons/icExternalLink";
import type { IconComponent } from "@/ui/icons/icon";
import { IcSwap } from "@/ui/icons/icSwap";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { openOutside } from "../openOutside";

export function useShowProviderInfo() {
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({
      component: ProviderInfoContent,
      options: { enablePanDownToClose: true, enableDynamicSizing: true, showHandle: false },
    });
}

function ProviderInfoContent() {
  const { t } = useTranslation();
  return (
    <View className="gap-4 pb-4 pt-2">
      <View aria-hidden className="flex-row items-center gap-1">
        <IcSwap width={14} height={14} className="text-primary-500" />
        <ThemedText type="Body/SM/Semi-bold" className="text-primary-700">
          Onramper
        </ThemedText>
      </View>
      <View className="gap-2">
        <ThemedText role="heading" type="Heading/SM/Semi-bold" className="text-neutral-900">
          {t("onramper.providerSheet.title")}
        </ThemedText>
        <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
          {t("onramper.providerSheet.description")}
        </ThemedText>
      </View>
      <View className="rounded-2xl bg-neutral-100 px-4 py-1">
        <LinkRow
          icon={IcEmail}
          label={t("onramper.providerSheet.supportEmail", { email: ONRAMPER_SUPPORT_EMAIL })}
          url={`mailto:${ONRAMPER_SUPPORT_EMAIL}`}
        />
        <LinkRow
          icon={IcExternalLink}
          label={t("onramper.providerSheet.visitWebsite")}
          url={ONRAMPER_WEBSITE_URL}
        />
      </View>
    </View>
  );
}

function LinkRow({ icon: Icon, label, url }: { icon: IconComponent; label: string; url: string }) {
  return (
    <Pressable
      role="link"
      onPress={() => openOutside(url)}
      className="min-h-12 flex-row items-center gap-3 py-2 active:opacity-60"
    >
      <ThemedText type="Body/SM/Semi-bold" className="flex-1 text-neutral-900">
        {label}
      </ThemedText>
      <Icon width={18} height={18} className="text-neutral-700" />
    </Pressable>
  );
}
