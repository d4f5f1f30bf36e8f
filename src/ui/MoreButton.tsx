import { useTranslation } from "@/i18n/i18n";
import { More } from "./icons/more";
import { RoundButton } from "./RoundButton";

interface MoreButtonProps {
  onPress?: (() => void) | undefined;
  className?: string | undefined;
  disabled?: boolean | undefined;
}

export function MoreButton({ onPress, className, disabled = false }: MoreButtonProps) {
  const { t } = useTranslation();
  return (
    <RoundButton
      raised
      aria-label={t("common.more")}
      className={className}
      disabled={disabled}
      onPress={onPress}
    >
      <More className="size-6 text-neutral-900" />
    </RoundButton>
  );
}
