import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { Withdraw } from "@/ui/icons/withdraw";
import { Image } from "@/ui/Image";
import type { CustomWrapperProps } from "@/ui/modal/modalStack";
import { ConfirmSheet } from "@/ui/money/ConfirmSheet";
import { TransferDetailRow } from "@/ui/money/TransferDetailRow";
import { networkOf } from "../networks";
import type { SaleTransfer } from "./checks";

export interface SaleReviewProps {
  transfer: SaleTransfer;
  /** Called once the user has passed the biometric check. */
  confirm: () => void;
}

/** Anybody can write a sale's link, so the user sees what it asks for, with the whole address. */
export function SaleReviewSheet({ modal, onDismiss }: CustomWrapperProps<SaleReviewProps>) {
  const { t } = useTranslation();
  // Here and not in the page behind, which stays when the user closes the sheet.
  const { guard } = useBiometricGuard();
  if (!modal.props) return null;
  const { transfer, confirm } = modal.props;
  const amount = `${transfer.formattedAmount} ${transfer.symbol}`;
  const network = networkOf(transfer.chainId);
  const labelClassName = "text-neutral-700";

  async function pass() {
    // An error leaves the sheet open.
    if (!(await guard("transaction_confirm"))) throw new Error("Biometric authentication required");
    confirm();
  }

  return (
    <ConfirmSheet
      icon={Withdraw}
      title={t("addMoney.offramp.review.title")}
      warning={t("addMoney.offramp.review.warning")}
      strongWarning={t("addMoney.offramp.review.strongWarning")}
      isLoading={false}
      isBlocked={false}
      confirmLabel={t("withdrawToWallet.confirm.confirmButton")}
      processingLabel={t("withdrawToWallet.confirm.processing")}
      onConfirm={pass}
      onFailure={(error) => logger.error("Failed to confirm a sale", error)}
      onCancel={() => logger.info("User cancelled the review of a sale")}
      onDismiss={onDismiss}
    >
      <TransferDetailRow
        labelClassName={labelClassName}
        label={t("addMoney.offramp.review.amount")}
        value={amount}
      />
      <TransferDetailRow
        labelClassName={labelClassName}
        label={t("withdrawToWallet.confirm.network")}
        value={network.name}
        leftElement={<Image source={network.logo} className="size-5" />}
      />
      <TransferDetailRow
        labelClassName={labelClassName}
        label={t("addMoney.offramp.review.address")}
        value={transfer.toAddress}
      />
    </ConfirmSheet>
  );
}
