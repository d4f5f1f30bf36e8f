import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { TimeClock } from "@/ui/icons/timeClock";
import { ThemedText } from "@/ui/ThemedText";
import { limitedScale, useIsNarrow } from "./CardFrame";
import type { CardAction } from "./cardState";

const looks = {
  solid: { onLight: ["bg-neutral-900", "text-white"], onDark: ["bg-white", "text-neutral-900"] },
  outline: {
    onLight: ["border border-neutral-900", "text-neutral-900"],
    onDark: ["border border-white", "text-white"],
  },
  disabled: { onLight: ["", "text-neutral-700"], onDark: ["", "text-neutral-700"] },
};

type Look = keyof typeof looks;

interface CardButtonProps {
  label: string;
  look: Look;
  onPress: (() => void) | undefined;
  expanded: boolean;
  onDark?: boolean | undefined;
  withClock?: boolean;
  minWidth?: number | undefined;
}

export function CardButton({
  label,
  look,
  onPress,
  expanded,
  onDark,
  withClock,
  minWidth,
}: CardButtonProps) {
  const [box, ink] = looks[look][onDark ? "onDark" : "onLight"];
  // A compact card shares the row between the amount and the button.
  const isTight = useIsNarrow() && !expanded;
  return (
    <Button
      variant="none"
      size="none"
      disabled={look === "disabled"}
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

const enabled: Partial<Record<CardAction, { look: Look; minWidth?: number }>> = {
  drawNow: { look: "solid" },
  join: { look: "solid", minWidth: 85 },
  getMoreEntries: { look: "outline", minWidth: 167 },
  earnNow: { look: "outline", minWidth: 95 },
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
      look="disabled"
      withClock={action === "drawNow"}
      {...enabled[action]}
      {...props}
    />
  );
}
