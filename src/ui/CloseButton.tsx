import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { goBack } from "./goBack";
import { IcClose } from "./icons/icClose";
import { RoundButton } from "./RoundButton";

interface CloseButtonProps {
  /** Replaces the default action of going back. */
  onPress?: (() => void) | undefined;
  /** Runs after `onPress` or the default action. */
  callback?: (() => void) | undefined;
  className?: string | undefined;
  iconClassName?: string | undefined;
}

export function CloseButton({ onPress, callback, className, iconClassName }: CloseButtonProps) {
  const { t } = useTranslation();
  const close = () => {
    if (onPress) onPress();
    else goBack();
    callback?.();
  };
  return (
    <RoundButton
      aria-label={t("common.close")}
      onPress={close}
      className={cn("bg-neutral-100", className)}
    >
      <IcClose className={cn("size-4 text-neutral-900", iconClassName)} />
    </RoundButton>
  );
}
