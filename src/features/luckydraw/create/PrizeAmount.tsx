import { useRouter } from "expo-router";
import { type Ref } from "react";
import { View } from "react-native";
import { useMaxAmount } from "@/features/transfers/bridge/useMaxAmount";
import { typeAmount } from "@/features/transfers/send/sendForm";
import { formatUsdValueOrPlaceholder, isStableCoin } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { IcInfo } from "@/ui/icons/icInfo";
import { IcPlus } from "@/ui/icons/icPlus";
import { InlineTooltip, type InlineTooltipHandle } from "@/ui/InlineTooltip";
import { AmountField } from "@/ui/money/AmountField";
import { BalanceText, MaxButton } from "@/ui/money/BalanceMaxRow";
import { RoundButton } from "@/ui/RoundButton";
import { Text } from "@/ui/Text";
import { getChainConfig } from "@/wallet/chains";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { Caption } from "../widgets/Hero";
import { prizePoolOf } from "./form";
import type { PrizeChoice } from "./usePrizeChoice";

interface PrizeAmountProps {
  prize: PrizeChoice;
  /** The most that the balance can pay, in dollars. */
  spendableUsd: string | null | undefined;
  amount: string;
  onChange: (amount: string) => void;
  isEditable: boolean;
  isMaxDisabled: boolean;
  tooltipRef: Ref<InlineTooltipHandle>;
}

/** The pool in dollars, and the balance that pays for it. */
export function PrizeAmount({
  prize,
  spendableUsd,
  amount,
  onChange,
  isEditable,
  isMaxDisabled,
  tooltipRef,
}: PrizeAmountProps) {
  const { t } = useTranslation();
  const router = useRouter();
  const { option, asset, balanceUsd } = prize;
  const { symbol, chainId } = option;
  const isStable = isStableCoin(symbol);
  const displaySymbol = getTokenDisplaySymbol(symbol);
  const max = useMaxAmount({ balance: spendableUsd, decimals: 2 });
  const balance = formatUsdValueOrPlaceholder(balanceUsd);
  const where = option.id === "usd" ? "Total USD" : `USD on ${getChainConfig(chainId)?.name}`;

  return (
    <View className="z-10 items-center gap-1">
      <Caption>{t("luckyDraw.totalAmountTitle")}</Caption>
      <AmountField
        label={t("luckyDraw.totalAmountTitle")}
        placeholder={t("createLuckyDraw.amountTitle")}
        editable={isEditable}
        value={amount}
        onChangeText={(text) => onChange(typeAmount(amount, text, 2))}
      />
      {!isStable && amount !== "" && (
        <Caption>
          ≈ {asset?.priceUsd ? prizePoolOf(amount, asset) : "--"} {displaySymbol}
        </Caption>
      )}
      <View className="max-w-full flex-row items-center justify-center gap-2">
        <InlineTooltip
          ref={tooltipRef}
          trigger={
            <View role="img" aria-label={t("accountDetail.balance")}>
              <IcInfo className="size-4 text-neutral-600" />
            </View>
          }
        >
          <Text>
            {isStable
              ? `${where}: ${balance}`
              : `≈ ${asset?.formattedBalance ?? "--"} ${displaySymbol}`}
          </Text>
        </InlineTooltip>
        <BalanceText
          sourceLabel={t(isStable ? "accountDetail.cashAccount" : "accountDetail.currentAccount")}
          formattedBalance={balance}
        />
        <RoundButton
          aria-label={t("createLuckyDraw.addMoney")}
          hitSlop={8}
          onPress={() =>
            router.push({ pathname: "/account/wallet/deposit", params: { chainId, symbol } })
          }
          className="size-7 bg-neutral-200"
        >
          <IcPlus className="size-4 text-neutral-900" />
        </RoundButton>
        {!max.isZero && (
          <MaxButton
            testID="lucky-draw-max"
            disabled={isMaxDisabled}
            onPress={() => onChange(max.maxAmount)}
          />
        )}
      </View>
    </View>
  );
}
