import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { goBack } from "./goBack";
import { ChevronLeft } from "./icons/chevronLeft";
import { RoundButton } from "./RoundButton";
import { useNavigationHistory } from "./useNavigationHistory";

interface GoBackButtonProps {
  /** Replaces the default action of going back. */
  onPress?: (() => void) | undefined;
  /** Runs after `onPress` or the default action. */
  callback?: (() => void) | undefined;
  className?: string | undefined;
  iconClassName?: string | undefined;
  /** Returns to the origin that `useNavigationHistory` recorded. */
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
