import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { Spinner } from "@/ui/Spinner";
import { useBusyAction } from "@/ui/useBusyAction";
import { OpenPaymentNotice } from "@/wallet/payments/OpenPaymentNotice";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { failureText } from "../../failure";
import {
  Action,
  Field,
  Label,
  Line,
  Note,
  Section,
  SmallButton,
  Spread,
  Wrap,
} from "../../widgets";
import type { SwapForm } from "./useSwapForm";

interface SwapPanelProps {
  title: string;
  flow: string;
  chainId: string;
  strategy: string;
  form: SwapForm;
  isQuoting: boolean;
  /** The quote for exactly the amount and the pair that the form shows. */
  quoteLines: string[] | undefined;
  quoteError: string | undefined;
  canSwap: boolean;
  isExecuting: boolean;
  hash: string | undefined;
  swapError: Error | null;
  onSwitch: () => void;
  onSwap: () => void;
}

export function SwapPanel({
  form,
  quoteLines,
  quoteError,
  hash,
  swapError,
  ...props
}: SwapPanelProps) {
  const { sell, buy } = form;
  const { guard } = useBiometricGuard();
  const [isAsking, swap] = useBusyAction(async () => {
    if (await guard("transaction_confirm")) props.onSwap();
  });
  const isBusy = isAsking || props.isExecuting;
  return (
    <Section title={props.title}>
      <Note lines={[`Chain: ${props.chainId}`, `Strategy: ${props.strategy}`]} />
      <Spread>
        <Label>{`${sell.symbol} → ${buy.symbol}`}</Label>
        <SmallButton label="Switch" disabled={props.isQuoting || isBusy} onPress={props.onSwitch} />
      </Spread>
      <Field
        label={`Sell Amount (${sell.symbol})`}
        placeholder={`Enter ${sell.symbol} amount`}
        keyboardType="decimal-pad"
        editable={!isBusy}
        value={form.text}
        onChangeText={form.setText}
      />
      {props.isQuoting && (
        <Wrap>
          <Spinner size={16} />
          <Line>Fetching best quote...</Line>
        </Wrap>
      )}
      {quoteLines && <Note tone="info" title="Quote" lines={quoteLines} />}
      {!!quoteError && <Note tone="error" lines={[`Failed to get quote: ${quoteError}`]} />}
      <OpenPaymentNotice flow={props.flow} />
      <Action
        label={`Swap ${sell.symbol} for ${buy.symbol}`}
        className="bg-neutral-900"
        loading={isBusy}
        showChildrenOnLoading
        disabled={!props.canSwap}
        onPress={swap}
      />
      {!!hash && (
        <Note tone="success" title="Swap Successful!" lines={[`TX: ${hash.slice(0, 20)}...`]} />
      )}
      {swapError && !(swapError instanceof OutcomeUnknown) && (
        <Note tone="error" title="Swap Failed" lines={[failureText(swapError, "Swap failed")]} />
      )}
    </Section>
  );
}
