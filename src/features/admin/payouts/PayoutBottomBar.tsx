import { View } from "react-native";
import { formatCardBalance, isPositive } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { Figure } from "../kit/Figure";
import { PAYOUT_MODE } from "./rules";
import { SelectionCircle } from "./SelectionCircle";

interface PayoutBottomBarProps {
  selectedCount: number;
  selectedTotalUsdCents: string;
  isAllSelected: boolean;
  isPaying: boolean;
  onToggleAll: () => void;
  onPay: () => void;
}

export function PayoutBottomBar({
  selectedCount,
  selectedTotalUsdCents,
  isAllSelected,
  isPaying,
  onToggleAll,
  onPay,
}: PayoutBottomBarProps) {
  const { t } = useTranslation();
  const all = t("ambassador.admin.payout.all");
  return (
    <BottomAction
      className="border-t border-neutral-200 pt-3"
      reason={isPaying ? t("ambassador.admin.payout.running") : undefined}
    >
      <View className="flex-row items-center gap-3">
        {PAYOUT_MODE === "BATCH" && (
          <View className="flex-row items-center">
            <SelectionCircle label={all} isSelected={isAllSelected} onPress={onToggleAll} />
            <Text className="text-sm">{all}</Text>
          </View>
        )}
        <Figure
          className="flex-1 items-end"
          type="Heading/XSM/Semi-bold"
          label={t("ambassador.admin.payout.payLabel")}
          value={`${formatCardBalance(selectedTotalUsdCents)} USDC`}
        />
        <Button
          className="bg-neutral-900 px-6"
          disabled={isPaying || !isPositive(selectedTotalUsdCents)}
          onPress={onPay}
        >
          <Text>{t("ambassador.admin.payout.payButton", { count: selectedCount })}</Text>
        </Button>
      </View>
    </BottomAction>
  );
}
