import { router } from "expo-router";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "./Button";
import { IcClose } from "./icons/icClose";

interface CloseButtonProps {
  /** Takes the place of going back. */
  onPress?: (() => void) | undefined;
  /** Runs after either. */
  callback?: (() => void) | undefined;
  className?: string | undefined;
  iconClassName?: string | undefined;
}

export function CloseButton({ onPress, callback, className, iconClassName }: CloseButtonProps) {
  const { t } = useTranslation();
  const close = () => {
    if (onPress) onPress();
    else router.back();
    callback?.();
  };
  return (
    <Button
      variant="secondary"
      size="icon"
      aria-label={t("common.close")}
      onPress={close}
      className={cn("h-12 w-12 rounded-full bg-neutral-100 px-0", className)}
    >
      <IcClose className={cn("h-4 w-4 text-neutral-900", iconClassName)} />
    </Button>
  );
}
