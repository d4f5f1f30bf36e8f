import { haptic } from "@/core/haptics";
import { div, floor, gt } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { useBusyAction } from "@/ui/useBusyAction";
import { useEIP7702Account } from "@/wallet/evm/useEIP7702Account";
import { config } from "@/wallet/networkConfig";
import { dollarsToCents } from "../data/cardUtils";
import { useUserBalances } from "../data/queries";
import { MainButton } from "../widgets/MainButton";
import { FundingForm } from "./FundingForm";
import { collateralToken, useCollateralOperations } from "./queries";
import { isWithdrawable, shortAddress } from "./rules";
import { useFunding } from "./useFunding";
import { prepareWithdrawal } from "./withdrawal";

export function CardWithdrawScreen() {
  const { t } = useTranslation();
  const { amount, onChangeAmount, send } = useFunding("withdraw");
  const { address, kernelAccount, signTypedData, loading } = useEIP7702Account();
  const { currentContract, initiateWithdrawal } = useCollateralOperations(config.chain.id);
  const balances = useUserBalances();

  const creditLimit = balances.data?.creditLimit;
  const bound = creditLimit === undefined ? undefined : floor(div(creditLimit, 100));
  const boundText = bound ? `$${bound}` : "--";

  const [isSending, withdraw] = useBusyAction(async () => {
    if (!address || !kernelAccount || !currentContract) {
      haptic.error();
      return toast.error(t("spend.card.withdraw.notReady"), t("spend.card.withdraw.pleaseWait"));
    }
    const params = {
      chainId: config.chain.id,
      token: collateralToken.address,
      amount: String(dollarsToCents(amount)),
      adminAddress: address,
      recipientAddress: address,
    };
    await send(async () =>
      prepareWithdrawal({
        params,
        ready: await initiateWithdrawal(params),
        controllerAddress: currentContract.controllerAddress,
        kernelAccount,
        signTypeData: signTypedData,
      }),
    );
  });
  const isBusy = loading || isSending;

  return (
    <FundingForm
      direction="withdraw"
      title={t("spend.card.withdraw.title")}
      amount={amount}
      onChangeAmount={onChangeAmount}
      balance={{ label: t("spend.card.common.zorviCard"), text: boundText, usd: bound }}
      isMaxDisabled={isBusy}
      isInsufficient={!!bound && gt(amount, bound)}
      fromDetail={`Balance: ${boundText}`}
      toDetail={address ? shortAddress(address) : t("spend.card.common.loading")}
      reason={balances.isError && !bound ? t("p2pTransfer.balanceUnreadable") : undefined}
      button={
        <MainButton
          label={t("common.Continue")}
          disabled={!isWithdrawable(amount, creditLimit) || !address || isBusy}
          onPress={withdraw}
        />
      }
    />
  );
}
