import { Badge } from "@/ui/Badge";
import { ThemedText } from "@/ui/ThemedText";

const tones = {
  neutral: ["bg-neutral-200", "text-neutral-700"],
  faded: ["bg-neutral-100", "text-neutral-500"],
  info: ["bg-info-100", "text-info-700"],
  success: ["bg-success-100", "text-success-700"],
  solidSuccess: ["bg-success-500", "text-neutral-700"],
  warning: ["bg-warning-100", "text-warning-700"],
  primary: ["bg-primary-100", "text-primary-700"],
  error: ["bg-error-100", "text-error-700"],
} as const;

export type Tone = keyof typeof tones;

/** The tones of both kinds of campaign. */
export const STATUS_COLORS: Partial<Record<string, Tone>> = {
  DRAFT: "neutral",
  READY: "info",
  ACTIVE: "success",
  LOCKED: "warning",
  DRAWING: "warning",
  DRAWN: "primary",
  TERMINATED: "error",
  ARCHIVED: "faded",
};

/** Shows the status as it came. Without `tone` it takes that of a campaign's status. */
export function StatusBadge({
  status,
  tone = STATUS_COLORS[status] ?? "neutral",
}: {
  status: string;
  tone?: Tone | undefined;
}) {
  const [ground, text] = tones[tone];
  return (
    <Badge className={ground}>
      <ThemedText type="Body/XSM/Semi-bold" className={text}>
        {status}
      </ThemedText>
    </Badge>
  );
}
