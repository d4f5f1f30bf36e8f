import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { TimeClock } from "@/ui/icons/timeClock";
import { ThemedText } from "@/ui/ThemedText";
import { limitedScale, useIsNarrow } from "./CardFrame";
import type { CardAction } from "./cardState";

const variants = {
  solid: { onLight: ["bg-neutral-900", "text-white"], onDark: ["bg-white", "text-neutral-900"] },
  outline: {
    onLight: ["border border-neutral-900", "text-neutral-900"],
    onDark: ["border border-white", "text-white"],
  },
  disabled: { onLight: ["", "text-neutral-700"], onDark: ["", "text-neutral-700"] },
};

type Variant = keyof typeof variants;

interface CardButtonProps {
  label: string;
  variant: Variant;
  onPress: (() => void) | undefined;
  expanded: boolean;
  onDark?: boolean | undefined;
  withClock?: boolean;
  minWidth?: number | undefined;
}

export function CardButton({
  label,
  variant,
  onPress,
  expanded,
  onDark,
  withClock,
  minWidth,
}: CardButtonProps) {
  const [box, ink] = variants[variant][onDark ? "onDark" : "onLight"];
  // A compact card shares the row between the amount and the button.
  const isTight = useIsNarrow() && !expanded;
  return (
    <Button
      variant="none"
      size="none"
      disabled={variant === "disabled"}
      hitSlop={8}
      onPress={onPress}
      style={{ height: expanded ? 32 : 28, minWidth: isTight ? 56 : minWidth, gap: 4 }}
      className={cn("rounded-md", isTight ? "px-2" : "px-3", box)}
    >
      {withClock && <TimeClock className={cn(expanded ? "size-4" : "size-3", ink)} />}
      <ThemedText
        {...limitedScale}
        type={expanded ? "Body/SM/Semi-bold" : "Body/XSM/Semi-bold"}
        className={ink}
      >
        {label}
      </ThemedText>
    </Button>
  );
}

const enabled: Partial<Record<CardAction, { variant: Variant; minWidth?: number }>> = {
  drawNow: { variant: "solid" },
  join: { variant: "solid", minWidth: 85 },
  getMoreEntries: { variant: "outline", minWidth: 167 },
  earnNow: { variant: "outline", minWidth: 95 },
};

interface ActionButtonProps extends Pick<CardButtonProps, "onPress" | "expanded" | "onDark"> {
  action: CardAction | null;
}

/** The button of a Friday-draw card. */
export function ActionButton({ action, ...props }: ActionButtonProps) {
  const { t } = useTranslation("fridayDraw.card");
  if (!action) return null;
  return (
    <CardButton
      label={t(action)}
      variant="disabled"
      withClock={action === "drawNow"}
      {...enabled[action]}
      {...props}
    />
  );
}
