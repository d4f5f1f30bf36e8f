import { View } from "react-native";
import { cn } from "@/core/classNames";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation, type TextKey } from "@/i18n/i18n";
import { Image } from "@/ui/Image";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { ChainId } from "@/wallet/chains";
import type { TokenOption } from "./tokenOptions";

export interface TokenSelection {
  selectedTokenId: string;
  options: TokenOption[];
  onSelect: (id: string, chainId: ChainId, symbol: string) => void;
}

interface TokenSelectorContentProps extends TokenSelection {
  onDismiss?: (() => void) | undefined;
}

const sections: [section: TokenOption["section"], title: TextKey][] = [
  ["cash", "createLuckyDraw.cashSection"],
  ["bitcoin", "createLuckyDraw.bitcoinSection"],
  ["stocks", "createLuckyDraw.stocksSection"],
];

/** The list of tokens to pay with, for a bottom sheet. */
export function TokenSelectorContent({
  selectedTokenId,
  options,
  onSelect,
  onDismiss,
}: TokenSelectorContentProps) {
  const { t } = useTranslation();
  const frame = (id: string) =>
    cn("rounded-2xl border", id === selectedTokenId ? "border-neutral-900" : "border-neutral-200");
  const row = (option: TokenOption) => (
    <TokenRow
      key={option.id}
      option={option}
      isSelected={option.id === selectedTokenId}
      className={option.isParent ? "" : frame(option.id)}
      onPress={() => {
        onSelect(option.id, option.chainId, option.symbol);
        onDismiss?.();
      }}
    />
  );
  return (
    <View role="radiogroup" className="gap-6 pb-4">
      {sections.map(([section, title]) => {
        const shown = options.filter((option) => option.section === section && !option.isChild);
        if (shown.length === 0) return null;
        return (
          <View key={section} className="gap-3">
            <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="text-neutral-900">
              {t(title)}
            </ThemedText>
            {shown.map((option) => {
              if (!option.isParent) return row(option);
              const children = options.filter(({ parentId }) => parentId === option.id);
              return (
                <View key={option.id} className={frame(option.id)}>
                  {row(option)}
                  {children.length > 0 && (
                    <View className="gap-2 px-3 pb-3">{children.map(row)}</View>
                  )}
                </View>
              );
            })}
          </View>
        );
      })}
    </View>
  );
}

interface TokenRowProps {
  option: TokenOption;
  isSelected: boolean;
  className: string;
  onPress: () => void;
}

function TokenRow({
  option: { icon, label, balanceUsd },
  isSelected,
  className,
  onPress,
}: TokenRowProps) {
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      onPress={onPress}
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
      <View
        className={cn(
          "size-6 items-center justify-center rounded-full border-2",
          isSelected ? "border-neutral-900" : "border-neutral-300",
        )}
      >
        {isSelected && <View className="size-3 rounded-full bg-neutral-900" />}
      </View>
    </Pressable>
  );
}
