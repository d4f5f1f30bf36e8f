import { useTranslation } from "@/i18n/i18n";
import { Alert, AlertDescription } from "@/ui/Alert";
import { IcInfo } from "@/ui/icons/icInfo";
import { useDebouncedValue } from "@/ui/useDebouncedValue";
import { useSpoken } from "@/ui/useSpoken";
import { useIsMoneyAway } from "../plan/queries";
import type { BridgeInfo } from "./bridgeInfo";

interface MoveNoticeProps {
  isYellow?: boolean;
  /** For the text. */
  className?: string;
  children: string;
}

/** Says in a form that money has to move between the chains before it can be spent. */
export function MoveNotice({ isYellow = false, className, children }: MoveNoticeProps) {
  // The fee in the text changes with each digit of the amount.
  useSpoken(useDebouncedValue(children, 1000));
  return (
    <Alert
      icon={IcInfo}
      iconClassName={isYellow ? "text-warning-700" : undefined}
      className={isYellow ? "rounded-2xl border-transparent bg-warning-100" : undefined}
    >
      <AlertDescription className={className ?? (isYellow ? "text-warning-700" : undefined)}>
        {children}
      </AlertDescription>
    </Alert>
  );
}

interface MoveFeeNoticeProps extends Omit<MoveNoticeProps, "children"> {
  bridge: BridgeInfo;
}

/** Tells what a move costs, or that this cost is all that the money doesn't cover. */
export function MoveFeeNotice({ bridge, ...notice }: MoveFeeNoticeProps) {
  const { t } = useTranslation();
  const isMoneyAway = useIsMoneyAway();
  if (bridge.insufficientTotal && isMoneyAway) {
    return <MoveNotice {...notice}>{t("transferPlan.inFlightMessage")}</MoveNotice>;
  }
  if (!bridge.needsBridge) return null;
  return (
    <MoveNotice {...notice}>
      {bridge.cctpFee
        ? t("createLuckyDraw.bridgeWarning", { fee: bridge.cctpFee })
        : t("growth.transfer.moveFeeUncovered")}
    </MoveNotice>
  );
}
