import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { LiveRegion } from "@/ui/LiveRegion";
import type { SheetContentProps } from "@/ui/modal/modalStack";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useFollowedOutcome } from "@/wallet/payments/openPayments";
import type { PaymentOutcome } from "@/wallet/payments/outcomes";
import { StatusIcon } from "@/wallet/payments/ResultView";
import type { GrowthTransferDirection } from "../model";
import { failureText } from "./sendTransfer";

interface GrowthTransferResultProps extends SheetContentProps {
  /** An "unknown" outcome is followed until it is confirmed or has failed. */
  outcome: PaymentOutcome;
  /** As the user typed it. */
  amount: string;
  direction: GrowthTransferDirection;
  /** The name of the receiving account. */
  accountLabel: string;
  onBack: () => void;
}

export function GrowthTransferResult(props: GrowthTransferResultProps) {
  const { t } = useTranslation();
  const outcome = useFollowedOutcome(props.outcome);

  function texts() {
    if (outcome.status === "unknown") {
      return [t("p2pTransfer.checking.title"), t("p2pTransfer.checking.description")];
    }
    if (outcome.status === "failed") {
      return [t("growth.transferResult.failTitle"), failureText(outcome.error)];
    }
    const key = props.direction === "deposit" ? "successDescDeposit" : "successDescWithdraw";
    const values = { amount: props.amount, account: props.accountLabel };
    return [t("growth.transferResult.successTitle"), t(`growth.transferResult.${key}`, values)];
  }
  const [title, text] = texts();

  const back = () => {
    props.onDismiss();
    props.onBack();
  };
  return (
    <>
      <LiveRegion says={`${title}\n${text}`} className="items-center gap-2 px-4 pb-4 pt-6">
        <StatusIcon status={outcome.status} />
        <ThemedText role="heading" type="Heading/SM/Semi-bold" className="pt-4 text-center">
          {title}
        </ThemedText>
        <ThemedText className="text-center leading-6 text-neutral-600">{text}</ThemedText>
      </LiveRegion>
      <SheetFooter>
        <Button size="lg" onPress={back} className="bg-neutral-900">
          <Text>{t("growth.transferResult.back")}</Text>
        </Button>
      </SheetFooter>
    </>
  );
}
