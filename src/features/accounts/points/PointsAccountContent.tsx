import { useMemo, type ReactNode } from "react";
import { View } from "react-native";
import { usePointsBalance, usePointsEarnings } from "@/core/points";
import { useTranslation } from "@/i18n/i18n";
import { Alert, AlertDescription, AlertTitle } from "@/ui/Alert";
import { IcInfo } from "@/ui/icons/icInfo";
import { PagedList } from "@/ui/PagedList";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { BalanceFigure } from "../AccountSummary";
import { CardRow } from "../history/CardRow";
import { HistoryHeading } from "../history/HistoryHeading";
import { PointsEarningItem } from "./PointsEarningItem";

export function PointsAccountContent() {
  const { t } = useTranslation("accountDetail");
  const balance = usePointsBalance();
  const earnings = usePointsEarnings();
  const rows = useMemo(() => earnings.data?.pages.flat() ?? [], [earnings.data]);

  const header = (
    <>
      <View className="min-h-32 items-center justify-center gap-1">
        {balance.isLoading ? (
          <Spinner size={20} />
        ) : (
          <>
            <ThemedText type="Body/SM/Regular" className="text-neutral-600">
              {t("zorviPoints")}
            </ThemedText>
            <BalanceFigure value={String(balance.data?.totalPoint ?? "--")} unit="pts" />
          </>
        )}
      </View>
      <Alert
        role="note"
        icon={IcInfo}
        iconClassName="text-info-700"
        className="rounded-2xl border-info-500/30 bg-info-100"
      >
        <AlertTitle className="text-info-700">{t("whatAreZorviPoints")}</AlertTitle>
        <AlertDescription className="text-neutral-700">
          {t("zorviPointsDescription")}
        </AlertDescription>
      </Alert>
      <HistoryHeading />
    </>
  );

  return (
    <PagedList
      query={earnings}
      items={rows}
      keyExtractor={({ id }) => id}
      renderItem={(earning, index) => (
        <CardRow isFirst={index === 0} isLast={index === rows.length - 1}>
          <PointsEarningItem earning={earning} />
        </CardRow>
      )}
      gap={0}
      header={header}
      skeleton={
        <EmptyCard>
          <Spinner size={20} />
        </EmptyCard>
      }
      empty={
        <EmptyCard>
          <ThemedText type="Body/SM/Regular" className="text-neutral-700">
            {t("noEarningsYet")}
          </ThemedText>
        </EmptyCard>
      }
      onRefresh={() => Promise.all([balance.refetch(), earnings.refetch()])}
    />
  );
}

function EmptyCard({ children }: { children: ReactNode }) {
  return (
    <View className="min-h-24 items-center justify-center rounded-2xl bg-neutral-100">
      {children}
    </View>
  );
}
