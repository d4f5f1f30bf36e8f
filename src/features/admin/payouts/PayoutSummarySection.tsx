import { View } from "react-native";
import { formatCardBalance } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import type { AmbassadorRewardLedger } from "../creators/model";
import { Figure } from "../kit/Figure";
import { Columns, Note, Panel } from "../kit/layout";
import { aggregateTotals, getPayoutPeriodLabel } from "./ledgers";

interface PayoutSummarySectionProps {
  ledgers: AmbassadorRewardLedger[];
  adminBalanceFormatted: string;
}

const large = { type: "Heading/SM/Semi-bold" } as const;

export function PayoutSummarySection({
  ledgers,
  adminBalanceFormatted,
}: PayoutSummarySectionProps) {
  const { t } = useTranslation();
  const { totalPaidUsdCents, totalUnpaidUsdCents } = aggregateTotals(ledgers);
  return (
    <View className="gap-2">
      <Columns>
        <Panel>
          <Figure
            {...large}
            label={t("ambassador.admin.totalPaid")}
            value={formatCardBalance(totalPaidUsdCents)}
          />
        </Panel>
        <Panel>
          <Figure {...large} label={t("ambassador.admin.creators")} value={ledgers.length} />
        </Panel>
      </Columns>
      <Panel>
        <Columns>
          <Figure
            {...large}
            label={t("ambassador.admin.payable")}
            value={formatCardBalance(totalUnpaidUsdCents)}
            color="text-success-700"
          />
          <Figure
            {...large}
            className="pl-4"
            label={t("ambassador.admin.adminBalance")}
            value={adminBalanceFormatted}
          />
        </Columns>
        <Note>{getPayoutPeriodLabel()}</Note>
      </Panel>
    </View>
  );
}
