import type { ReactNode } from "react";
import { View } from "react-native";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { IcInfo } from "@/ui/icons/icInfo";
import { Image } from "@/ui/Image";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { ActionButton, type ActionButtonProps } from "./ActionButton";

interface TokenChipProps {
  icon: number;
  symbol: string;
  /** Makes the chip a button that opens a choice; `name` is what a screen reader calls it. */
  selector?: { name: string; onPress: () => void } | undefined;
}

interface AccountSummaryProps {
  chip: TokenChipProps;
  label: string;
  onInfoPress?: (() => void) | undefined;
  balance: string;
  unit?: string | undefined;
  /** The line under the balance. */
  note?: string | undefined;
  actions: ActionButtonProps[];
  /** Stands between the balance and the actions. */
  children?: ReactNode;
}

const labelRow = "min-h-11 flex-row items-end gap-1 px-4 pb-1";

/** The head of an account: its token, its balance and what can be done with it. */
export function AccountSummary({
  chip,
  label,
  onInfoPress,
  balance,
  unit,
  note,
  actions,
  children,
}: AccountSummaryProps) {
  const caption = (
    <ThemedText type="Body/SM/Regular" className="text-neutral-600">
      {label}
    </ThemedText>
  );
  return (
    <View className="items-center pt-4">
      <TokenChip {...chip} />
      {onInfoPress ? (
        <Pressable role="button" onPress={onInfoPress} className={`${labelRow} active:opacity-60`}>
          {caption}
          <IcInfo className="size-4 text-neutral-600" />
        </Pressable>
      ) : (
        <View className={labelRow}>{caption}</View>
      )}
      <BalanceFigure value={balance} unit={unit} />
      {!!note && (
        <ThemedText type="Body/SM/Regular" className="text-neutral-600">
          {note}
        </ThemedText>
      )}
      {children}
      <View className="w-full flex-row pt-6">
        {actions.map((action) => (
          <ActionButton key={action.icon} {...action} />
        ))}
      </View>
    </View>
  );
}

export function BalanceFigure({ value, unit }: { value: string; unit?: string | undefined }) {
  return (
    <View className="flex-row flex-wrap items-baseline justify-center gap-x-2">
      <ThemedText
        type="Heading/LG/Semi-bold"
        maxFontSizeMultiplier={1.5}
        style={{ fontVariant: ["tabular-nums"] }}
        className="text-neutral-900"
      >
        {value}
      </ThemedText>
      {!!unit && (
        <ThemedText type="Heading/SM/Semi-bold" className="text-neutral-600">
          {unit}
        </ThemedText>
      )}
    </View>
  );
}

const pill = "h-9 flex-row items-center gap-2 rounded-full bg-neutral-100 pl-2 pr-3";

function TokenChip({ icon, symbol, selector }: TokenChipProps) {
  const token = (
    <>
      <Image source={icon} className="size-5" />
      <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
        {symbol}
      </ThemedText>
    </>
  );
  if (!selector) return <View className={pill}>{token}</View>;
  return (
    <Pressable
      role="button"
      aria-label={selector.name}
      hitSlop={4}
      onPress={selector.onPress}
      className={`${pill} active:opacity-60`}
    >
      {token}
      <ChevronDown className="size-4 text-neutral-700" />
    </Pressable>
  );
}
