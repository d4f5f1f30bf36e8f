import { View } from "react-native";
import { cn } from "@/core/classNames";
import { shownUsername } from "@/core/text";
import { formatCardBalance as dollars, isPositive } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { ChevronUp } from "@/ui/icons/chevronUp";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { AmbassadorRewardLedger } from "../creators/model";
import { Figure } from "../kit/Figure";
import { Columns, Note } from "../kit/layout";
import { deriveCreatorDetailStats } from "./ledgers";
import { SelectionCircle } from "./SelectionCircle";

interface PayoutCreatorCardProps {
  ledger: AmbassadorRewardLedger;
  /** A payout was started on this device and is not completed. */
  isUnfinished: boolean;
  isSelected: boolean;
  isExpanded: boolean;
  onToggleSelect: () => void;
  onToggleExpand: () => void;
}

export function PayoutCreatorCard({
  ledger,
  isUnfinished,
  isSelected,
  isExpanded,
  onToggleSelect,
  onToggleExpand,
}: PayoutCreatorCardProps) {
  const { t } = useTranslation();
  const name = shownUsername(ledger.username) || ledger.ambassadorUserId.slice(0, 12);
  const Chevron = isExpanded ? ChevronUp : ChevronDown;
  return (
    <View
      className={cn(
        "rounded-2xl border bg-neutral-100",
        isSelected ? "border-neutral-900" : "border-transparent",
      )}
    >
      <View className="flex-row items-center pl-1">
        <SelectionCircle label={name} isSelected={isSelected} onPress={onToggleSelect} />
        <Pressable
          role="button"
          aria-expanded={isExpanded}
          onPress={onToggleExpand}
          className="flex-1 flex-row items-center gap-1.5 py-3 pr-3 active:opacity-70"
        >
          {/* The amounts move to a second line before the name becomes unreadable. */}
          <View className="flex-1 flex-row flex-wrap items-center gap-1.5">
            <View className="grow basis-24 gap-0.5">
              <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-neutral-900">
                {name}
              </ThemedText>
              {!!ledger.email && (
                <ThemedText type="Body/XSM/Regular" numberOfLines={1} className="text-neutral-700">
                  {ledger.email}
                </ThemedText>
              )}
              {isUnfinished && (
                <Note className="text-warning-700">{t("ambassador.admin.payout.unfinished")}</Note>
              )}
            </View>
            <View className="flex-row gap-1.5">
              {!isExpanded && (
                <AmountBox
                  label="Lifetime"
                  cents={ledger.totalEarnedUsdCents}
                  color="text-neutral-900"
                />
              )}
              <AmountBox
                label="payable"
                cents={ledger.totalUnpaidUsdCents}
                color={
                  isPositive(ledger.totalUnpaidUsdCents) ? "text-info-700" : "text-neutral-600"
                }
              />
            </View>
          </View>
          <Chevron className="size-4 text-neutral-700" />
        </Pressable>
      </View>
      {isExpanded && <Earnings ledger={ledger} />}
    </View>
  );
}

const AmountBox = ({ label, cents, color }: { label: string; cents: string; color: string }) => (
  <View className="items-center rounded-lg bg-white px-2 py-1">
    <ThemedText type="Body/SM/Semi-bold" className={color}>
      {dollars(cents)}
    </ThemedText>
    <Note>{label}</Note>
  </View>
);

const HighlightedFraction = ({ count, cents }: { count: number; cents: string }) => (
  <>
    <ThemedText type="Body/SM/Semi-bold" className="text-info-700">
      {count}
    </ThemedText>
    /{dollars(cents)}
  </>
);

function Earnings({ ledger }: { ledger: AmbassadorRewardLedger }) {
  const stats = deriveCreatorDetailStats(ledger);
  return (
    <View className="mx-4 gap-4 border-t border-neutral-200 py-4">
      <View className="flex-row flex-wrap justify-between gap-x-2 gap-y-4">
        <Figure
          label="Card activations"
          note="Count /Earned"
          value={
            <HighlightedFraction
              count={stats.cardActivationsCount}
              cents={stats.cardActivationEarnedUsdCents}
            />
          }
        />
        <Figure
          label="Card spent"
          note="Count /Earned"
          value={
            <HighlightedFraction
              count={stats.firstSpendCount}
              cents={stats.firstSpendEarnedUsdCents}
            />
          }
        />
        <Figure
          label="Fee collected"
          note="Fee rewards earned"
          value={dollars(stats.feeCollectedUsdCents)}
        />
      </View>
      <Columns>
        <Figure
          label="Daverizuz bonus"
          note={`${dollars(stats.daverizuzWinningsUsdCents)} winnings`}
          value={dollars(stats.daverizuzBonusUsdCents)}
        />
        <Figure
          label="Lifetime"
          note={`Creator for ${stats.lifetimeDays} days`}
          value={dollars(ledger.totalEarnedUsdCents)}
        />
      </Columns>
      <Columns>
        <Figure
          label="Referred creator payout share"
          note="Incl. -- Creators"
          value={dollars(stats.uplineEarnedUsdCents)}
        />
        <Figure
          label="Referred creator bonus"
          note="Bonus earned"
          value={dollars(stats.milestoneEarnedUsdCents)}
        />
      </Columns>
    </View>
  );
}
