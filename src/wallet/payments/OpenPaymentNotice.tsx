import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Alert, AlertDescription, AlertTitle } from "@/ui/Alert";
import { TimeClock } from "@/ui/icons/timeClock";
import { isSafeToRepeat, useOpenPayments } from "./openPayments";

interface OpenPaymentNoticeProps {
  flow: string;
  className?: string | undefined;
}

/** Warns on a paying form while a payment of its flow is open; otherwise it draws nothing. */
export function OpenPaymentNotice({ flow, className }: OpenPaymentNoticeProps) {
  const { t } = useTranslation();
  const open = useOpenPayments(flow);
  if (open.length === 0) return null;
  const lines = [
    ...open.map(({ label }) => label),
    open.every(isSafeToRepeat) && t("p2pTransfer.checking.notSeen"),
  ].filter(Boolean);
  return (
    <Alert
      icon={TimeClock}
      iconClassName="text-warning-700"
      className={cn("rounded-2xl border-transparent bg-warning-100", className)}
    >
      <AlertTitle className="text-neutral-900">{t("p2pTransfer.checking.title")}</AlertTitle>
      {lines.length > 0 && (
        <AlertDescription className="text-neutral-700">{lines.join("\n")}</AlertDescription>
      )}
    </Alert>
  );
}
