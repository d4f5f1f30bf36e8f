import { useAtomValue } from "jotai";
import { useState } from "react";
import { View } from "react-native";
import { useEnvironmentConfig } from "@/core/config";
import { store } from "@/core/store";
import { times, toBigNumber } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { IcList } from "@/ui/icons/icList";
import { Users } from "@/ui/icons/users";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Loaded } from "@/ui/Loaded";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { Separator } from "@/ui/Separator";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { useChainAssets } from "@/wallet/balances/chainAssets";
import { useInfiniteAdminRewardLedgers } from "../creators/queries";
import { Chips } from "../kit/Chips";
import { IconAction, Section } from "../kit/layout";
import {
  filterLedgers,
  flattenLedgers,
  isInternalZorviEmail,
  LEDGER_QUERY,
  PAYOUT_FILTERS,
  type PayoutFilter,
} from "./ledgers";
import { openPayoutsAtom } from "./openPayouts";
import { PayoutBottomBar } from "./PayoutBottomBar";
import { PayoutConfirmSheet } from "./PayoutConfirmSheet";
import { PayoutCreatorCard } from "./PayoutCreatorCard";
import { PayoutSummarySection } from "./PayoutSummarySection";
import { getPayoutChainId, PAYOUT_TOKEN_SYMBOL } from "./rules";
import { isPayingAtom } from "./runPayout";
import { toggled, usePayoutSelection } from "./usePayoutSelection";

const filterLabels = {
  all: "ambassador.admin.filterAll",
  payable_gt0: "ambassador.admin.filterPayableGt0",
  payable_eq0: "ambassador.admin.filterPayableEq0",
} as const;

export function PayoutToolPage() {
  const { t } = useTranslation();
  const { showBottomSheet } = useGlobalModal();
  const { isProduction } = useEnvironmentConfig();
  const query = useInfiniteAdminRewardLedgers(LEDGER_QUERY);
  const usdc = useChainAssets(getPayoutChainId(), [PAYOUT_TOKEN_SYMBOL]).tokenList[0];
  const isPaying = useAtomValue(isPayingAtom, { store });
  const openPayouts = useAtomValue(openPayoutsAtom, { store });
  const [filter, setFilter] = useState<PayoutFilter>("all");
  // A toggled card shows the other form than the rest of the list.
  const [view, setView] = useState({ isExpanded: true, toggledIds: new Set<string>() });

  const visible = flattenLedgers(query.data?.pages).filter(
    ({ email }) => !(isProduction && isInternalZorviEmail(email)),
  );
  const listed = filterLedgers(visible, filter);
  const selection = usePayoutSelection(listed);

  function confirmPayout() {
    showBottomSheet({
      title: t("ambassador.admin.payout.confirmTitle"),
      component: PayoutConfirmSheet,
      props: {
        selectedLedgers: selection.selectedLedgers,
        adminBalanceUsdCents: usdc?.balanceUsd ? times(usdc.balanceUsd, 100) : undefined,
        onComplete() {
          selection.clearAll();
          void query.refetch();
        },
      },
      options: { snapPoints: ["90%"], enableDynamicSizing: true, enablePanDownToClose: false },
    });
  }

  const header = (
    <View className="gap-6 pb-3">
      <ThemedText role="heading" type="Heading/SM/Semi-bold" className="-mb-2 text-neutral-900">
        {t("ambassador.admin.title")}
      </ThemedText>
      <PayoutSummarySection
        ledgers={visible}
        adminBalanceFormatted={usdc ? `$${toBigNumber(usdc.formattedBalance).toFixed(2)}` : "--"}
      />
      <Separator />
      <Section title={t("ambassador.admin.creatorsSection")}>
        <View className="flex-row items-center gap-2 pr-3">
          <Chips
            className="mr-0 flex-1 grow"
            label={t("ambassador.admin.payable")}
            values={PAYOUT_FILTERS}
            textOf={(value) => t(filterLabels[value])}
            value={filter}
            onChange={setFilter}
          />
          <IconAction
            icon={IcList}
            label={t(view.isExpanded ? "ambassador.admin.collapse" : "ambassador.admin.expand")}
            onPress={() => setView({ isExpanded: !view.isExpanded, toggledIds: new Set() })}
          />
        </View>
      </Section>
    </View>
  );

  return (
    <SafeArea
      className="bg-background"
      scrollable={false}
      header={<NavigationHeader type="back" />}
      bottomAction={
        <PayoutBottomBar
          {...selection}
          isPaying={isPaying}
          onToggleAll={() => selection.toggleAll(listed.map((one) => one.ambassadorUserId))}
          onPay={confirmPayout}
        />
      }
    >
      <Loaded read={query} loading={<Spinner className="flex-1" />}>
        {() => (
          <PagedList
            query={query}
            items={listed}
            keyExtractor={(ledger) => ledger.ambassadorUserId}
            onEndReachedThreshold={0.3}
            header={header}
            empty={<EmptyState icon={Users} title={t("ambassador.admin.noCreators")} />}
            loadingMore={<Spinner className="py-4" />}
            renderItem={(ledger) => {
              const id = ledger.ambassadorUserId;
              return (
                <PayoutCreatorCard
                  ledger={ledger}
                  isUnfinished={openPayouts.some(({ creatorId }) => creatorId === id)}
                  isSelected={selection.selectedIds.has(id)}
                  isExpanded={view.isExpanded !== view.toggledIds.has(id)}
                  onToggleSelect={() => selection.toggle(id)}
                  onToggleExpand={() =>
                    setView({ ...view, toggledIds: toggled(view.toggledIds, id) })
                  }
                />
              );
            }}
          />
        )}
      </Loaded>
    </SafeArea>
  );
}
