import { router } from "expo-router";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { ArrowDown } from "@/ui/icons/arrowDown";
import { IcNavigationMenu } from "@/ui/icons/icNavigationMenu";
import { type IconComponent } from "@/ui/icons/icon";
import { IcPlus } from "@/ui/icons/icPlus";
import { IcSnowflake } from "@/ui/icons/icSnowflake";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { useShowCardUpdateFreeze } from "./sheets";

export function CardActions({ isLocked }: { isLocked: boolean }) {
  const { t } = useTranslation("spend.card.spendCard");
  const showFreezeSheet = useShowCardUpdateFreeze();
  return (
    <View className="flex-row">
      <Action icon={IcPlus} label={t("topUp")} onPress={() => router.push("/card/top-up")} />
      <WithdrawAction />
      <Action
        icon={IcSnowflake}
        label={t(isLocked ? "unfreeze" : "freezeCard")}
        onPress={() => showFreezeSheet(!isLocked)}
      />
      <Action
        isLight
        icon={IcNavigationMenu}
        label={t("settings")}
        onPress={() => router.push("/card/settings")}
      />
    </View>
  );
}

export function WithdrawAction() {
  const { t } = useTranslation("spend.card.spendCard");
  return (
    <Action icon={ArrowDown} label={t("withdraw")} onPress={() => router.push("/card/withdraw")} />
  );
}

interface ActionProps {
  icon: IconComponent;
  label: string;
  onPress: () => void;
  isLight?: boolean;
}

const Action = ({ icon: Icon, label, onPress, isLight = false }: ActionProps) => (
  <Pressable
    role="button"
    onPress={onPress}
    className="flex-1 items-center gap-2 active:opacity-70"
  >
    <View
      className={cn(
        "size-14 items-center justify-center rounded-full",
        isLight ? "bg-neutral-200" : "bg-neutral-900",
      )}
    >
      <Icon className={cn("size-6", isLight ? "text-neutral-900" : "text-white")} />
    </View>
    <ThemedText
      type="Body/XSM/Semi-bold"
      maxFontSizeMultiplier={1.3}
      className="text-center text-neutral-900"
    >
      {label}
    </ThemedText>
  </Pressable>
);
