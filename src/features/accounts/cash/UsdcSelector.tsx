import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useScreenSize } from "@/device/screenSize";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Image } from "@/ui/Image";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Pressable } from "@/ui/Pressable";
import { RadioMark } from "@/ui/RadioGroup";
import { ThemedText } from "@/ui/ThemedText";
import { usePortfolio } from "@/wallet/balances/portfolio";
import type { ChainId } from "@/wallet/chains";
import { usdcViewsOf, type UsdcOption } from "./usdcViews";

interface UsdcSelection {
  selectedOption: UsdcOption;
  onSelect: (option: UsdcOption, chainId: ChainId | undefined) => void;
}

const minSheetHeight = 330;

export function useShowUsdcSelector(selection: UsdcSelection) {
  const { t } = useTranslation();
  const { showBottomSheet } = useGlobalModal();
  const { height } = useScreenSize();
  return () =>
    void showBottomSheet({
      title: t("accountDetail.selectAccount"),
      component: UsdcSelectorContent,
      props: selection,
      options: {
        // On a short phone 45 % would hide the last row.
        snapPoints: [0.45 * height < minSheetHeight ? minSheetHeight : "45%"],
        initialSnapIndex: 0,
        enablePanDownToClose: true,
        enableDynamicSizing: false,
        showHandle: false,
      },
    });
}

function UsdcSelectorContent({
  selectedOption,
  onSelect,
  onDismiss,
}: UsdcSelection & { onDismiss: () => void }) {
  const views = usdcViewsOf(usePortfolio());
  const frame = (option: UsdcOption) =>
    cn(
      "rounded-[10px] border",
      option === selectedOption ? "border-neutral-900" : "border-neutral-200",
    );
  const row = (option: UsdcOption, className?: string) => {
    const { label, icon, chainId, balanceUsd } = views[option];
    return (
      <Pressable
        role="radio"
        aria-checked={option === selectedOption}
        onPress={() => {
          onSelect(option, chainId);
          onDismiss();
        }}
        className={cn("flex-row items-center gap-3 p-3 active:opacity-60", className)}
      >
        <Image source={icon} className="size-10" />
        <View className="flex-1">
          <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
            {label}
          </ThemedText>
          <ThemedText type="Body/SM/Regular" className="text-neutral-600">
            {formatUsdValueOrPlaceholder(balanceUsd)}
          </ThemedText>
        </View>
        <RadioMark selected={option === selectedOption} />
      </Pressable>
    );
  };
  return (
    <View role="radiogroup" className={frame("total")}>
      {row("total")}
      <View className="gap-2 px-3 pb-3">
        {row("base", frame("base"))}
        {row("solana", frame("solana"))}
      </View>
    </View>
  );
}
