import { Portal } from "@rn-primitives/portal";
import { useId, useState } from "react";
import { keyService } from "@/core/keys/keyService";
import type { Wallet } from "@/core/keys/model";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { config } from "@/wallet/networkConfig";
import { OpenPaymentNotice } from "@/wallet/payments/OpenPaymentNotice";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { NOT_CONFIRMED } from "../payments";
import { Page } from "../widgets";
import { VaultCard, WalletInfoCard } from "./cards";
import {
  ExportSeedPhraseModal,
  plainAlert,
  SendModal,
  SignMessageModal,
  VaultModal,
  type Asset,
} from "./modals";
import { useWalletBalances } from "./useWalletBalances";
import { useZeroDev, WALLET_FLOW } from "./useZeroDev";
import { depositCalls, useVault, withdrawalCalls } from "./vault";

type Transaction = "send" | "deposit" | "withdraw";

/** The recovery phrase is held only while its dialog is open. */
type OpenModal = Transaction | "sign" | { seedPhrase: string };

export function WalletDetails({ wallet }: { wallet: Wallet }) {
  const { t } = useTranslation("walletDetails");
  const { guard } = useBiometricGuard();
  const account = useZeroDev(wallet);
  const { scwAddress, sendRawUserOperation } = account;
  const balances = useWalletBalances(scwAddress);
  const { position, ...vault } = useVault(scwAddress);
  const [modal, setModal] = useState<OpenModal>();
  const portal = useId();

  const onClose = () => setModal(undefined);
  const refresh = () => Promise.all([account.refresh(), balances.refresh(), vault.refresh()]);

  async function exportPhrase() {
    if (!(await guard("wallet_export"))) return;
    try {
      setModal({ seedPhrase: await keyService.exportWallet(wallet.walletId) });
    } catch (error) {
      plainAlert(t("exportFailed"));
      console.error("Failed to export wallet:", error);
    }
  }

  async function sign(message: string) {
    try {
      return await account.signMessage(message);
    } catch (error) {
      plainAlert(t("signError"));
      console.error("Error signing message:", error);
      return undefined;
    }
  }

  /** Only a failure leaves the dialog open: what may still land must not be sent again. */
  async function transact(kind: Transaction, send: () => Promise<string>) {
    if (!(await guard("transaction_confirm"))) return;
    try {
      plainAlert(t(`${kind}Success`, { hash: await send() }));
    } catch (error) {
      if (!(error instanceof OutcomeUnknown)) {
        plainAlert(t(`${kind}Error`));
        console.error(`Error sending ${kind === "send" ? "" : `${kind} `}transaction:`, error);
        return;
      }
      systemAlert(NOT_CONFIRMED, error.message);
    }
    setModal((open) => (open === kind ? undefined : open));
    void refresh();
  }

  function dialog() {
    if (typeof modal === "object") return <ExportSeedPhraseModal {...modal} onClose={onClose} />;
    if (modal === "sign") return <SignMessageModal onSign={sign} onClose={onClose} />;
    if (modal === "send") {
      const assets: Asset[] = [
        { ...config.chain.nativeCurrency, balance: balances.nativeBalance },
        ...balances.tokens,
      ];
      return (
        <SendModal
          assets={assets}
          onClose={onClose}
          onSend={(to, amount, { address }) =>
            transact(modal, () => account.sendUserOperation(to, amount, address))
          }
        />
      );
    }
    if (!modal || !position || !scwAddress) return null;

    const { vaultInfo, assetTokenInfo, assetTokenBalance, userVaultBalance } = position;
    if (modal === "withdraw") {
      return (
        <VaultModal
          key={modal}
          action="Withdraw"
          asset={{ ...assetTokenInfo, symbol: vaultInfo.symbol, balance: userVaultBalance.assets }}
          max={position.maxWithdrawAmount}
          onClose={onClose}
          onConfirm={(amount) =>
            transact(modal, () => withdrawalCalls(scwAddress, amount).then(sendRawUserOperation))
          }
        />
      );
    }
    const { asset } = vaultInfo;
    const token = balances.tokens.find(
      ({ address }) => address.toLowerCase() === asset.toLowerCase(),
    );
    return (
      token && (
        <VaultModal
          key={modal}
          action="Deposit"
          asset={{ ...token, balance: assetTokenBalance }}
          max={assetTokenBalance}
          onClose={onClose}
          onConfirm={(amount) =>
            transact(modal, () =>
              depositCalls(scwAddress, asset, amount).then(sendRawUserOperation),
            )
          }
        />
      )
    );
  }

  return (
    <Page onRefresh={refresh}>
      <OpenPaymentNotice flow={WALLET_FLOW} />
      <WalletInfoCard
        walletName={wallet.walletName}
        scwAddress={scwAddress}
        balances={balances}
        onSend={() => setModal("send")}
        onSign={() => setModal("sign")}
        onExport={() => void exportPhrase()}
      />
      <VaultCard
        position={position}
        vaultLoading={vault.loading}
        onDeposit={() => setModal("deposit")}
        onWithdraw={() => setModal("withdraw")}
      />
      <Portal name={portal}>{dialog()}</Portal>
    </Page>
  );
}
