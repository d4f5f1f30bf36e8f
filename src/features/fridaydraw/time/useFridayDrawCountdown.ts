import { useCountdown } from "@/ui/useCountdown";

interface CountdownOptions {
  targetTime: Date | number | string | null | undefined;
  onFinish?: (() => void) | undefined;
  enabled?: boolean | undefined;
}

const finished = { days: 0, hours: 0, minutes: 0, seconds: 0, isFinished: true };

export function useFridayDrawCountdown({ targetTime, onFinish, enabled = true }: CountdownOptions) {
  const target = enabled && targetTime;
  const { days, hours, minutes, seconds, isComplete } = useCountdown(target || 0, {
    onComplete: target ? onFinish : undefined,
  });
  return target ? { days, hours, minutes, seconds, isFinished: isComplete } : finished;
}
