import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { goBack } from "./goBack";
import { ChevronLeft } from "./icons/chevronLeft";
import { RoundButton } from "./RoundButton";
import { useNavigationHistory } from "./useNavigationHistory";

interface GoBackButtonProps {
  /** Runs in place of the way back. */
  onPress?: (() => void) | undefined;
  /** Runs after either of them. */
  callback?: (() => void) | undefined;
  className?: string | undefined;
  iconClassName?: string | undefined;
  /** Returns to where `useNavigationHistory` says that the screen was opened from. */
  useHistoryNavigation?: boolean | undefined;
  disabled?: boolean | undefined;
}

export function GoBackButton({
  onPress,
  callback,
  className,
  iconClassName,
  useHistoryNavigation = false,
  disabled = false,
}: GoBackButtonProps) {
  const { t } = useTranslation();
  const { navigateBack } = useNavigationHistory();

  const press = () => {
    if (onPress) onPress();
    else if (useHistoryNavigation) navigateBack();
    else goBack();
    callback?.();
  };
  return (
    <RoundButton
      raised
      aria-label={t("common.back")}
      className={className}
      disabled={disabled}
      onPress={press}
    >
      <ChevronLeft className={cn("size-4 text-neutral-600", iconClassName)} />
    </RoundButton>
  );
}
