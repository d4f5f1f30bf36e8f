import { useState } from "react";
import { useMutation } from "@/core/useMutation";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import type { AssetBalance } from "@/wallet/balances/holding";
import { getSolanaChainId } from "@/wallet/chains";
import { usePayment } from "@/wallet/payments/usePayment";
import { Dialog } from "../../Dialog";
import { Field, Note } from "../../widgets";
import { chainName } from "./rows";
import { withdraw } from "./withdraw";

interface WithdrawModalProps {
  /** The dialog is closed without one. It stays mounted, so that a running withdrawal blocks the next. */
  balance: AssetBalance | undefined;
  onClose: () => void;
}

export function WithdrawModal({ balance, onClose }: WithdrawModalProps) {
  const [amount, setAmount] = useState("");
  const [address, setAddress] = useState("");
  const payer = usePayment(balance?.chainId ?? getSolanaChainId());
  const { guard } = useBiometricGuard();

  function cancel() {
    setAmount("");
    setAddress("");
    onClose();
  }

  const { mutate, isPending } = useMutation({
    retry: false,
    async mutationFn(asset: AssetBalance) {
      if (!(await guard("transaction_confirm"))) return;
      const status = await withdraw(payer, asset, amount, address);
      if (status === "confirmed") onClose();
      // Filled fields would invite the user to send it again.
      if (status === "unknown") cancel();
    },
  });

  if (!balance) return null;
  const { symbol, formattedBalance, networkType } = balance;
  const chain = chainName(balance.chainId);
  return (
    <Dialog
      title={`Withdraw ${symbol}`}
      onClose={cancel}
      closeDisabled={isPending}
      confirm={{
        label: "Withdraw",
        loading: isPending,
        disabled: !amount || !address,
        onPress: () => mutate(balance),
      }}
    >
      <Note
        lines={[`Available: ${formattedBalance} ${symbol}`, `Chain: ${chain} (${networkType})`]}
      />
      <Field
        label="Amount"
        placeholder={`Enter ${symbol} amount`}
        keyboardType="decimal-pad"
        editable={!isPending}
        value={amount}
        onChangeText={setAmount}
      />
      <Field
        label="To Address"
        placeholder={`${chain} Address`}
        editable={!isPending}
        value={address}
        onChangeText={setAddress}
      />
    </Dialog>
  );
}
