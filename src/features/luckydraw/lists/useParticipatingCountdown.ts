import { useCountdown } from "@/ui/useCountdown";
import { instantOf } from "../drawStatus";

export interface CountdownParts {
  days: number;
  hours: number;
  minutes: number;
  seconds: number;
}

/** The time until an active draw starts; null once it has, and for any other draw. */
export function useParticipatingCountdown(
  startTime: string | null | undefined,
  status: string | undefined,
): CountdownParts | null {
  const start = instantOf(status === "ACTIVE" ? startTime : null);
  const { days, hours, minutes, seconds } = useCountdown(start);
  return start > Date.now() ? { days, hours, minutes, seconds } : null;
}
