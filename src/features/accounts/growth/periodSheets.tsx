import { useAtom } from "jotai";
import { useState } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { useGlobalModal, type SheetContentProps } from "@/ui/modal/modalStack";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { Pressable } from "@/ui/Pressable";
import { RadioGroup, RadioGroupItem } from "@/ui/RadioGroup";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import {
  APY_PERIODS,
  EARNINGS_PERIODS,
  type GrowthAccount,
  type GrowthApyPeriod,
  type GrowthEarningsPeriod,
} from "../growthAccounts";
import { apyPeriodAtom, growthPeriodAtom } from "./atoms";
import { formatApy } from "./earnings";
import { APY_PERIOD_KEYS } from "./model";

const options = { enableDynamicSizing: true, enablePanDownToClose: true };

/** An account's chosen periods, and the openers of the sheets that change them. */
export function usePeriodChoices(
  account: GrowthAccount,
  getApyForPeriod: (period: GrowthApyPeriod) => number | null,
) {
  const { t } = useTranslation("growth");
  const { showBottomSheet } = useGlobalModal();
  const [projectionPeriods, setProjectionPeriods] = useAtom(growthPeriodAtom);
  const [apyPeriods, setApyPeriods] = useAtom(apyPeriodAtom);
  const projectionPeriod = projectionPeriods[account.id];
  const apyPeriod = apyPeriods[account.id];

  const onPeriodPress = () =>
    showBottomSheet({
      title: t("periodSelector.title"),
      options,
      component: PeriodSelectorSheetV1,
      props: {
        confirmLabel: t("periodSelector.continue"),
        options: EARNINGS_PERIODS,
        selected: projectionPeriod,
        onSelect: (period) => setProjectionPeriods((all) => ({ ...all, [account.id]: period })),
      },
    });

  const onApyPeriodPress = () =>
    showBottomSheet({
      title: t("apyPeriodSelector.title"),
      options,
      component: PeriodSelectorSheetV2,
      props: {
        options: APY_PERIODS.map(({ id }) => ({
          id,
          label: t(`apyPeriodSelector.options.${APY_PERIOD_KEYS[id]}`),
          subtitle: formatApy(getApyForPeriod(id)),
        })),
        selected: apyPeriod,
        onSelect: (period) => setApyPeriods((all) => ({ ...all, [account.id]: period })),
      },
    });

  return { projectionPeriod, apyPeriod, onPeriodPress, onApyPeriodPress };
}

interface SelectorProps<Id> extends SheetContentProps {
  options: readonly { id: Id; label: string; subtitle?: string }[];
  selected: Id;
  onSelect: (id: Id) => void;
}

/** A row of chips. The choice applies only when it is confirmed. */
function PeriodSelectorSheetV1(
  props: SelectorProps<GrowthEarningsPeriod> & { confirmLabel: string },
) {
  const [marked, setMarked] = useState(props.selected);
  const confirm = () => {
    props.onSelect(marked);
    props.onDismiss();
  };
  return (
    <>
      <View role="radiogroup" className="flex-row gap-2 pb-2">
        {props.options.map(({ id, label }) => (
          <Pressable
            key={id}
            role="radio"
            aria-checked={id === marked}
            onPress={() => setMarked(id)}
            className={cn(
              "h-11 flex-1 items-center justify-center rounded-full border bg-neutral-100",
              id === marked ? "border-neutral-900" : "border-transparent",
            )}
          >
            <ThemedText
              type="Body/SM/Semi-bold"
              className={id === marked ? "text-neutral-900" : "text-neutral-600"}
            >
              {label}
            </ThemedText>
          </Pressable>
        ))}
      </View>
      <SheetFooter>
        <Button size="lg" onPress={confirm} className="bg-neutral-900">
          <Text>{props.confirmLabel}</Text>
        </Button>
      </SheetFooter>
    </>
  );
}

/** A list of rows. Pressing one applies it at once. */
function PeriodSelectorSheetV2(props: SelectorProps<GrowthApyPeriod>) {
  const choose = (id: GrowthApyPeriod) => {
    props.onSelect(id);
    props.onDismiss();
  };
  return (
    <RadioGroup value={props.selected} onValueChange={choose} className="pb-4">
      {props.options.map(({ id, label, subtitle }) => (
        <RadioGroupItem key={id} value={id} className="rounded-2xl bg-neutral-100 px-4 py-3">
          <View>
            <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
              {label}
            </ThemedText>
            {!!subtitle && (
              <ThemedText type="Body/SM/Regular" className="text-neutral-700">
                {subtitle}
              </ThemedText>
            )}
          </View>
        </RadioGroupItem>
      ))}
    </RadioGroup>
  );
}
