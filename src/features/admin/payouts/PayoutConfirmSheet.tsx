import { useEffect } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { formatCardBalance, isPositive, sum } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import type { SheetContentProps } from "@/ui/modal/modalStack";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { Spinner } from "@/ui/Spinner";
import { SpokenText } from "@/ui/SpokenText";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useSpoken } from "@/ui/useSpoken";
import type { AmbassadorRewardLedger } from "../creators/model";
import { PageAction } from "../kit/AdminPage";
import { extractErrorMessage } from "../kit/extractErrorMessage";
import { Note, Panel } from "../kit/layout";
import { computeFundingShortfall } from "./ledgers";
import { PAYOUT_STEPS, stepStatus, type StepStatus } from "./rules";
import { usePayoutRun, type PayoutState } from "./usePayoutRun";

interface PayoutConfirmSheetProps extends SheetContentProps {
  selectedLedgers: AmbassadorRewardLedger[];
  /** Undefined when it couldn't be read. The wallet then refuses what it can't pay. */
  adminBalanceUsdCents: string | undefined;
  onComplete: () => void;
}

export function PayoutConfirmSheet({
  selectedLedgers,
  adminBalanceUsdCents,
  onComplete,
  onDismiss,
}: PayoutConfirmSheetProps) {
  const { t } = useTranslation();
  const { state, lines, isReady, start } = usePayoutRun(selectedLedgers);
  const { status } = state;

  const amount = lines ? formatCardBalance(sum(lines.map(({ cents }) => cents))) : "--";
  const needed = sum(lines?.map((line) => (line.needsFunds ? line.cents : "0")) ?? []);
  const isInsufficient =
    adminBalanceUsdCents !== undefined &&
    isPositive(computeFundingShortfall(needed, adminBalanceUsdCents));

  let payLabel = t("ambassador.admin.payout.executeButton", { amount });
  if (isInsufficient) payLabel = "Insufficient Balance";
  if (!isReady) payLabel = t("ambassador.admin.payout.walletLoading");

  // However the sheet is closed, nobody who has been paid may still be selected below it.
  const mayBePaid = status === "done" || status === "unknown";
  useEffect(() => {
    if (mayBePaid) onComplete();
  }, [mayBePaid, onComplete]);

  return (
    <View className="gap-4">
      <Panel className="items-center gap-1 py-6">
        <ThemedText type="Body/SM/Regular" className="text-neutral-700">
          {t("ambassador.admin.payout.selectedCreators", { count: selectedLedgers.length })}
        </ThemedText>
        <ThemedText type="Heading/MD/Semi-bold" className="text-neutral-900">
          {amount} USDC
        </ThemedText>
        {status === "confirm" && isInsufficient && (
          <SpokenText type="Body/XSM/Regular" className="text-center leading-4 text-error-700">
            {`Insufficient balance (${formatCardBalance(adminBalanceUsdCents)} available)`}
          </SpokenText>
        )}
        {status === "confirm" && lines?.some(({ payoutId }) => payoutId) && (
          <Note className="text-center">{t("ambassador.admin.payout.resumes")}</Note>
        )}
      </Panel>

      {lines?.length === 0 && <Notice tone="done" title={t("ambassador.admin.payout.settled")} />}
      {!lines && state.status === "error" && (
        <Notice
          tone="error"
          title={t("controls.loadFailedTitle")}
          detail={extractErrorMessage(state.error)}
        />
      )}
      {!!lines?.length && state.status !== "confirm" && <Progress state={state} />}

      {status !== "running" && (
        <SheetFooter>
          {status === "confirm" && (
            <PageAction label={payLabel} disabled={!isReady || isInsufficient} onPress={start} />
          )}
          {status === "error" && <PageAction label={t("common.retry")} onPress={start} />}
          {status === "done" ? (
            <PageAction label={t("common.done")} onPress={onDismiss} />
          ) : (
            <Button variant="outline" onPress={onDismiss}>
              <Text>{t(status === "confirm" ? "common.cancel" : "common.close")}</Text>
            </Button>
          )}
        </SheetFooter>
      )}
    </View>
  );
}

const stepLabels = {
  creating: "ambassador.admin.payout.stepCreate",
  transferring: "ambassador.admin.payout.stepTransfer",
  confirming: "ambassador.admin.payout.stepConfirm",
} as const;

function Progress({ state }: { state: Exclude<PayoutState, { status: "confirm" }> }) {
  const { t } = useTranslation();
  const current = "step" in state ? state.step : state.status === "done" ? "done" : "transferring";
  return (
    <>
      <View className="gap-3 px-1">
        {PAYOUT_STEPS.map((step) => (
          <StepIndicator
            key={step}
            label={t(stepLabels[step])}
            status={stepStatus(step, current, state.status === "error")}
          />
        ))}
      </View>
      {state.status === "running" && <Spinner className="py-6" />}
      {state.status === "done" && (
        <Notice tone="done" title={t("ambassador.admin.payout.success")} />
      )}
      {state.status === "unknown" && <Notice tone="active" title={state.outcome.error.message} />}
      {state.status === "error" && (
        <Notice
          tone="error"
          title={`Failed at: ${state.step}`}
          detail={extractErrorMessage(state.error)}
        />
      )}
    </>
  );
}

const colors = {
  done: { dot: "bg-success-500", ground: "bg-success-100", text: "text-success-700" },
  active: { dot: "bg-info-500", ground: "bg-info-100", text: "text-info-700" },
  pending: { dot: "bg-neutral-400", ground: "bg-neutral-100", text: "text-neutral-600" },
  error: { dot: "bg-error-500", ground: "bg-error-100", text: "text-error-700" },
};

const StepIndicator = ({ label, status }: { label: string; status: StepStatus }) => (
  <View className="flex-row items-center gap-3">
    <View className={cn("size-2.5 rounded-full", colors[status].dot)} />
    <ThemedText type="Body/SM/Regular" className={cn("shrink", colors[status].text)}>
      {label}
    </ThemedText>
  </View>
);

function Notice({ tone, title, detail }: { tone: StepStatus; title: string; detail?: string }) {
  useSpoken([title, detail].filter(Boolean).join("\n"));
  return (
    <View role="alert" className={cn("gap-1 rounded-2xl p-4", colors[tone].ground)}>
      <ThemedText type="Body/SM/Semi-bold" className={colors[tone].text}>
        {title}
      </ThemedText>
      {!!detail && (
        <ThemedText
          selectable
          type="Body/SM/Regular"
          className={cn("leading-5", colors[tone].text)}
        >
          {detail}
        </ThemedText>
      )}
    </View>
  );
}
