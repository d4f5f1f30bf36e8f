import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Image, type ImageProps } from "../Image";
import { Pressable } from "../Pressable";
import { ThemedText } from "../ThemedText";

interface BalanceTextProps {
  /** The name of the account, or a plain label such as "Balance". */
  sourceLabel: string;
  formattedBalance: string;
  sourceIcon?: ImageProps["source"];
  showBullet?: boolean | undefined;
  className?: string | undefined;
  testID?: string | undefined;
}

export function BalanceText({
  sourceLabel,
  formattedBalance,
  sourceIcon,
  showBullet = true,
  className,
  testID,
}: BalanceTextProps) {
  return (
    <View testID={testID} className={cn("shrink flex-row items-center gap-1.5", className)}>
      {!!sourceIcon && <Image source={sourceIcon} className="size-4" />}
      <ThemedText type="Body/SM/Regular" className="shrink text-neutral-600">
        {sourceLabel}
        {showBullet ? " • " : " "}
        <ThemedText type="Body/SM/Semi-bold" className="text-neutral-700">
          {formattedBalance}
        </ThemedText>
      </ThemedText>
    </View>
  );
}

interface MaxButtonProps {
  onPress?: (() => void) | undefined;
  disabled?: boolean | undefined;
  label?: string | undefined;
  className?: string | undefined;
  textClassName?: string | undefined;
  testID?: string | undefined;
}

export function MaxButton({
  onPress,
  disabled = false,
  label,
  className,
  textClassName,
  testID,
}: MaxButtonProps) {
  const { t } = useTranslation();
  return (
    <Pressable
      role="button"
      testID={testID}
      disabled={disabled}
      onPress={onPress}
      // The pill is only 28 points high, so its touch target is enlarged.
      hitSlop={10}
      className={cn(
        "h-7 justify-center rounded-full bg-neutral-200 px-3 active:opacity-60",
        disabled && "opacity-50",
        className,
      )}
    >
      <ThemedText
        type="Body/XSM/Semi-bold"
        maxFontSizeMultiplier={1.3}
        className={cn("text-neutral-900", textClassName)}
      >
        {label ?? t("common.max", "Max")}
      </ThemedText>
    </Pressable>
  );
}

interface BalanceMaxRowProps extends Pick<
  BalanceTextProps,
  "sourceLabel" | "formattedBalance" | "sourceIcon"
> {
  onPressMax?: (() => void) | undefined;
  disabled?: boolean | undefined;
  hideMax?: boolean | undefined;
  className?: string | undefined;
  testID?: string | undefined;
}

/** Shows the available balance with a "Max" button. */
export function BalanceMaxRow({
  onPressMax,
  disabled,
  hideMax = false,
  className,
  testID,
  ...balance
}: BalanceMaxRowProps) {
  const idOf = (part: string) => testID && `${testID}-${part}`;
  return (
    <View
      testID={idOf("row")}
      className={cn("min-h-7 flex-row items-center justify-center gap-2", className)}
    >
      <BalanceText testID={idOf("balance")} {...balance} />
      {!hideMax && <MaxButton testID={idOf("max")} onPress={onPressMax} disabled={disabled} />}
    </View>
  );
}
