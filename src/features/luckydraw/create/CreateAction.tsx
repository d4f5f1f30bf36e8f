import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";
import { useHasLasted } from "@/ui/useHasLasted";
import { useSpoken } from "@/ui/useSpoken";
import type { fundsFor } from "./form";

interface CreateActionProps {
  funds: ReturnType<typeof fundsFor>;
  isComplete: boolean;
  isCreating: boolean;
  /** The wallet or the backend is at work outside a creation. */
  isBusy: boolean;
  onMove: () => void;
  onCreate: () => void;
}

export function CreateAction({
  funds,
  isComplete,
  isCreating,
  isBusy,
  onMove,
  onCreate,
}: CreateActionProps) {
  const { t } = useTranslation();
  // Funding the vault lowers the balance, which must not change the button in mid-flow.
  const state = isCreating ? "enough" : funds;
  const create = { label: t(isBusy ? "common.processing" : "common.create"), onPress: onCreate };
  const { label, onPress, isEnabled } = {
    insufficient: {
      label: t("withdraw.validation.insufficientBalanceShort"),
      onPress: undefined,
      isEnabled: false,
    },
    move: { label: t("common.move"), onPress: onMove, isEnabled: true },
    unknown: { ...create, isEnabled: false },
    enough: { ...create, isEnabled: isComplete },
  }[state];
  useSpoken(state === "insufficient" ? label : "");
  const isUnreadable = useHasLasted(state === "unknown");
  return (
    <BottomAction reason={isUnreadable ? t("p2pTransfer.balanceUnreadable") : undefined}>
      <LoaderButton
        size="lg"
        className="bg-neutral-900"
        loading={isCreating}
        disabled={!isEnabled || isBusy}
        onPress={onPress}
      >
        <Text className={state === "insufficient" ? "text-error-700" : ""}>{label}</Text>
      </LoaderButton>
    </BottomAction>
  );
}
