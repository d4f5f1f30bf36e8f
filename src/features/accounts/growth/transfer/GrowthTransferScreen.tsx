import { useNavigation } from "expo-router";
import { useAtom } from "jotai";
import { useId, useLayoutEffect } from "react";
import { View } from "react-native";
import { signedInUserId } from "@/core/session/tokenManager";
import { labelledBy } from "@/device/labelledBy";
import { MoveNotice } from "@/features/transfers/bridge/MoveNotice";
import { formatTokenAmount, round, times } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { goBack } from "@/ui/goBack";
import { Input } from "@/ui/Input";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { BalanceText, MaxButton } from "@/ui/money/BalanceMaxRow";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { OpenPaymentNotice } from "@/wallet/payments/OpenPaymentNotice";
import { announceStatus } from "@/wallet/payments/settlement";
import { usePrepare } from "@/wallet/payments/usePayment";
import { GROWTH_ACCOUNTS, WITHDRAW_FEE_RATE } from "../../growthAccounts";
import { growthTransferDirectionAtom } from "../atoms";
import { ACCOUNT_NAME_KEYS, USDC_DECIMALS, vaultIndexOf } from "../model";
import { canTransferToVaults } from "../vault";
import { AccountPair } from "./AccountPair";
import { GrowthTransferResult } from "./GrowthTransferResult";
import { GROWTH_FLOW } from "./sendTransfer";
import { useGrowthTransfer } from "./useGrowthTransfer";
import { useTransferForm } from "./useTransferForm";

export function GrowthTransferScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { showBottomSheet } = useGlobalModal();
  const params = useRouteParams();
  const vaultIndex = vaultIndexOf(params.vault);
  const account = GROWTH_ACCOUNTS[vaultIndex];

  const [direction, setDirection] = useAtom(growthTransferDirectionAtom);
  const requested = params.direction === "withdraw" ? "withdraw" : "deposit";
  // A layout effect, so that the previous visit's direction is never painted.
  useLayoutEffect(() => setDirection(requested), [requested, setDirection]);
  const isDeposit = direction === "deposit";

  const form = useTransferForm(account, direction);
  const transfer = useGrowthTransfer(account);
  const isPending = transfer.status === "pending";

  const growthName = t(ACCOUNT_NAME_KEYS[vaultIndex]);
  const cashName = t("growth.transfer.cashAccount");
  const receiver = isDeposit ? growthName : cashName;

  function swap() {
    setDirection(isDeposit ? "withdraw" : "deposit");
    form.type("");
  }

  async function submit() {
    if (form.needsMove) return form.startMove(`Growth Transfer - ${growthName}`);
    const { amount, units, profitRatio } = form;
    const payer = signedInUserId();
    const label = t("growth.transfer.paymentLabel", { amount, account: receiver });
    const outcome = await (isDeposit
      ? transfer.deposit(units, label)
      : transfer.withdraw(units, profitRatio, label));
    // Closing the sheet must not leave a payment that has landed, or may land, ready to be sent again.
    if (outcome.status !== "failed") form.type("");
    if (signedInUserId() !== payer) return;
    if (!navigation.isFocused()) return announceStatus(outcome.status, label);
    const onBack = () => {
      transfer.reset();
      goBack();
    };
    showBottomSheet({
      component: GrowthTransferResult,
      props: { outcome, amount, direction, accountLabel: receiver, onBack },
      options: { enableDynamicSizing: true, enablePanDownToClose: true },
    });
  }

  const action = isPending ? "processing" : form.needsMove ? "move" : "confirm";
  const isEnabled = form.canSubmit && !isPending && transfer.isReady && canTransferToVaults();
  usePrepare(
    isEnabled && !form.needsMove ? `${direction} ${form.units} ${form.profitRatio}` : "",
    () => transfer.prepare({ direction, amount: form.units, profitRatio: form.profitRatio }),
    1000,
  );
  return (
    <SafeArea
      className="bg-background"
      keyboardAwareScroll
      header={<NavigationHeader type="back" title={t("growth.transfer.title")} />}
      bottomAction={
        <BottomAction reason={form.obstacle && !isPending ? t(form.obstacle) : undefined}>
          <Button size="lg" disabled={!isEnabled} onPress={submit} className="bg-neutral-900">
            <Text>{t(`growth.transfer.${action}`)}</Text>
          </Button>
        </BottomAction>
      }
    >
      <View className="gap-6 px-4 py-2">
        <AccountPair
          from={isDeposit ? cashName : growthName}
          to={receiver}
          onSwap={swap}
          disabled={isPending}
        />
        <AmountSection form={form} disabled={isPending} />
        {form.needsMove && !isPending && (
          <MoveNotice isYellow>{t("growth.transfer.bridgeWarning")}</MoveNotice>
        )}
        {!isPending && <OpenPaymentNotice flow={GROWTH_FLOW} />}
      </View>
    </SafeArea>
  );
}

/** The field's text and what lies over its right end grow only as far as both have room. */
const limitedScale = { maxFontSizeMultiplier: 1.3 };

interface AmountSectionProps {
  form: ReturnType<typeof useTransferForm>;
  disabled: boolean;
}

function AmountSection({ form, disabled }: AmountSectionProps) {
  const { t } = useTranslation("growth.transfer");
  const { amount, maximum, fee } = form;
  const labelId = useId();
  return (
    <View className="gap-2">
      <ThemedText
        nativeID={labelId}
        role="heading"
        type="Body/MD/Semi-bold"
        className="text-neutral-900"
      >
        {t("amount")}
      </ThemedText>
      <View className="justify-center">
        <Input
          {...limitedScale}
          aria-label={t("amount")}
          {...labelledBy(labelId)}
          placeholder={t("enterAmount")}
          keyboardType="decimal-pad"
          value={amount}
          onChangeText={form.type}
          editable={!disabled}
          className="h-14 rounded-2xl pr-32"
        />
        <View pointerEvents="box-none" className="absolute right-4 flex-row items-center gap-3">
          <ThemedText {...limitedScale} type="Body/SM/Semi-bold" className="text-neutral-700">
            USDC
          </ThemedText>
          <MaxButton
            testID="growth-transfer-max"
            disabled={disabled || maximum === undefined}
            onPress={form.typeMaximum}
          />
        </View>
      </View>
      <BalanceText
        showBullet={false}
        sourceLabel={t("maxTransferLabel")}
        formattedBalance={`${maximum ?? "--"} USDC`}
      />
      {fee > 0n && (
        <BalanceText
          showBullet={false}
          sourceLabel={t("feeLabel", { percent: `${round(times(WITHDRAW_FEE_RATE, 100), 0)}%` })}
          formattedBalance={`${formatTokenAmount(fee, USDC_DECIMALS)} USDC`}
        />
      )}
    </View>
  );
}
