import { useFridayDrawCountdown } from "@/features/fridaydraw/time/useFridayDrawCountdown";
import { GradientCountdown } from "@/ui/GradientCountdown";

const GREY = "#ADB5BD";

interface CardCountdownProps {
  /** Without it the countdown stands at zero. */
  endAt: string | undefined;
  /** The digits' colour while it runs; the play gradient by default. */
  color?: string | undefined;
  onDark?: boolean;
  centred?: boolean;
}

/** A component of its own, so that a tick redraws nothing else of the card. */
export function CardCountdown({
  endAt,
  color,
  onDark = false,
  centred = false,
}: CardCountdownProps) {
  const { isFinished, ...left } = useFridayDrawCountdown({ targetTime: endAt });
  const solid = isFinished && !onDark ? GREY : color;
  const labels = onDark ? "text-neutral-300" : undefined;
  return (
    <GradientCountdown
      {...left}
      gradientColors={solid ? [solid, solid] : undefined}
      labelClassName={labels}
      separatorClassName={labels}
      // The digits are centred in their columns, so the margin lines them up with the text above.
      className={centred ? "py-0" : "-ml-1.5 justify-start py-0"}
    />
  );
}
