import { type ReactNode } from "react";
import { View } from "react-native";
import { useMaxAmount } from "@/features/transfers/bridge/useMaxAmount";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { IcWallet } from "@/ui/icons/icWallet";
import { AmountField } from "@/ui/money/AmountField";
import { BalanceMaxRow } from "@/ui/money/BalanceMaxRow";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { SpokenText } from "@/ui/SpokenText";
import { ThemedText } from "@/ui/ThemedText";
import { OpenPaymentNotice } from "@/wallet/payments/OpenPaymentNotice";
import { CardThumbnail } from "../widgets/Card";
import type { Direction } from "./useFunding";

interface FundingFormProps {
  direction: Direction;
  title: string;
  amount: string;
  onChangeAmount: (text: string) => void;
  /** What may be moved; `usd` is missing while that is not known. */
  balance: { label: string; text: string; usd: string | null | undefined };
  isMaxDisabled?: boolean | undefined;
  isInsufficient: boolean;
  notice?: ReactNode;
  fromDetail: string;
  toDetail: string;
  /** Why the button is disabled, when the amount is not the cause. */
  reason?: string | undefined;
  button: ReactNode;
}

/** Money between the account and the card, in either direction. */
export function FundingForm({
  direction,
  title,
  amount,
  onChangeAmount,
  balance,
  isMaxDisabled,
  isInsufficient,
  notice,
  fromDetail,
  toDetail,
  reason,
  button,
}: FundingFormProps) {
  const { t } = useTranslation();
  const { maxAmount, isZero } = useMaxAmount({ balance: balance.usd, decimals: 2 });
  const isTopUp = direction === "top-up";
  return (
    <SafeArea
      className="bg-background"
      keyboardAwareScroll
      header={
        <NavigationHeader type="back" className="h-auto min-h-14">
          {/* The header's own title keeps to one line, which a small phone would cut. */}
          <ThemedText role="heading" type="Heading/SM/Semi-bold" className="flex-1 leading-6">
            {title}
          </ThemedText>
        </NavigationHeader>
      }
      bottomAction={<BottomAction reason={reason}>{button}</BottomAction>}
    >
      <View className="gap-4 px-4 pb-6 pt-4">
        <OpenPaymentNotice flow={`card-${direction}`} />
        <View className="items-center gap-1">
          <AmountField
            label={t("createLuckyDraw.amountTitle")}
            placeholder={t("createLuckyDraw.amountTitle")}
            value={amount}
            onChangeText={onChangeAmount}
          />
          <BalanceMaxRow
            sourceLabel={balance.label}
            formattedBalance={balance.text}
            hideMax={isZero}
            disabled={isMaxDisabled}
            onPressMax={() => onChangeAmount(maxAmount)}
          />
          <SpokenText type="Body/SM/Regular" className="min-h-5 text-error-700">
            {isInsufficient ? t("spend.card.common.insufficientBalance") : ""}
          </SpokenText>
        </View>
        {notice}
        <View>
          <Side label={t("spend.card.common.from")} isCard={!isTopUp} detail={fromDetail} />
          <View className="z-10 -my-4 size-10 items-center justify-center self-center rounded-full border-4 border-white bg-neutral-200">
            <ChevronDown width={14} height={14} strokeWidth={2.5} className="text-neutral-900" />
          </View>
          <Side label={t("spend.card.common.to")} isCard={isTopUp} detail={toDetail} />
        </View>
      </View>
    </SafeArea>
  );
}

function Side({ label, isCard, detail }: { label: string; isCard: boolean; detail: string }) {
  const { t } = useTranslation("spend.card.common");
  return (
    <View className="gap-2 rounded-2xl bg-neutral-100 px-4 pb-6 pt-4">
      <ThemedText type="Body/SM/Regular" className="text-neutral-700">
        {label}
      </ThemedText>
      <View className="flex-row items-center gap-3">
        {isCard ? (
          <CardThumbnail />
        ) : (
          <View className="w-12 items-center">
            <View className="size-10 items-center justify-center rounded-full bg-white">
              <IcWallet className="size-5 text-neutral-900" />
            </View>
          </View>
        )}
        <View className="flex-1 gap-0.5">
          <ThemedText type="Body/MD/Semi-bold">
            {t(isCard ? "zorviCard" : "currentAccount")}
          </ThemedText>
          <ThemedText type="Body/SM/Regular" className="text-neutral-700">
            {detail}
          </ThemedText>
        </View>
      </View>
    </View>
  );
}
