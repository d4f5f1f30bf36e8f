import { useState } from "react";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { useGlobalModal, type CustomWrapperProps } from "@/ui/modal/modalStack";
import { Sheet } from "@/ui/modal/Sheet";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { TickLine } from "@/ui/Tick";
import { toast } from "@/ui/toast/toast";
import { useBusyAction } from "@/ui/useBusyAction";
import { useIsMounted } from "@/ui/useIsMounted";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { showNewCard, useReplaceCard } from "../data/useReplaceCard";
import { MainButton } from "../widgets/MainButton";
import { ReplacementPicture } from "../widgets/pictures";
import { SheetMessage } from "../widgets/SheetMessage";

const log = logger.child({ component: "ReplaceCardSheet" });

export const REPLACE_REASON_KEYS = ["suspicious", "exposed", "newNumber", "other"] as const;
type Reason = (typeof REPLACE_REASON_KEYS)[number];

interface ReplaceCardSheetProps {
  onReplaced: () => void;
}

export function useShowReplaceCardSheet() {
  const { t } = useTranslation("spend.card.replace");
  const { showBottomSheet } = useGlobalModal();
  const whenInFront = useWhenInFront();
  const isMounted = useIsMounted();

  /** A link may have taken the user elsewhere meanwhile, where nothing may open. */
  function onReplaced() {
    if (isMounted()) whenInFront(showNewCard);
    else toast.success(t("successTitle"));
  }
  return () =>
    void showBottomSheet({
      useCustomWrapper: true,
      customWrapper: ReplaceCardSheet,
      props: { onReplaced },
    });
}

/** It draws its own frame, because it can't be closed while the replacement runs. */
export function ReplaceCardSheet({ modal, onDismiss }: CustomWrapperProps<ReplaceCardSheetProps>) {
  const { t } = useTranslation("spend.card.replace");
  const { guard } = useBiometricGuard();
  const { mutate, isPending } = useReplaceCard(modal.props?.onReplaced);
  const [step, setStep] = useState<"confirm" | "reason">("confirm");
  const [reasons, setReasons] = useState<Reason[]>([]);

  const toggle = (reason: Reason) =>
    setReasons((before) =>
      before.includes(reason) ? before.filter((other) => other !== reason) : [...before, reason],
    );

  const [, submit] = useBusyAction(async () => {
    if (reasons.length === 0 || isPending) return;
    if (await guard("account_action")) mutate({ reasons }, { onSuccess: onDismiss });
    else log.info("Biometric guard cancelled before replace");
  });

  return (
    <Sheet
      label={t("confirmTitle")}
      options={{
        enableDynamicSizing: true,
        enablePanDownToClose: !isPending,
        hideCloseButton: isPending,
      }}
      onClose={onDismiss}
    >
      {step === "confirm" ? (
        <ReplaceCardConfirmContent onContinue={() => setStep("reason")} />
      ) : (
        <ReplaceCardReasonContent
          selected={reasons}
          onToggle={toggle}
          onSubmit={submit}
          isSubmitting={isPending}
        />
      )}
    </Sheet>
  );
}

function ReplaceCardConfirmContent({ onContinue }: { onContinue: () => void }) {
  const { t } = useTranslation("spend.card.replace");
  const [isAcknowledged, setAcknowledged] = useState(false);
  return (
    <>
      <SheetMessage
        picture={<ReplacementPicture />}
        title={t("confirmTitle")}
        text={t("confirmBody")}
      />
      <TickLine
        label={t("confirmAck")}
        checked={isAcknowledged}
        onToggle={() => setAcknowledged(!isAcknowledged)}
      />
      <SheetFooter>
        <MainButton label={t("confirmCta")} disabled={!isAcknowledged} onPress={onContinue} />
      </SheetFooter>
    </>
  );
}

interface ReasonContentProps {
  selected: Reason[];
  onToggle: (reason: Reason) => void;
  onSubmit: () => void;
  isSubmitting: boolean;
}

function ReplaceCardReasonContent({
  selected,
  onToggle,
  onSubmit,
  isSubmitting,
}: ReasonContentProps) {
  const { t } = useTranslation("spend.card.replace");
  return (
    <>
      <SheetMessage
        picture={<ReplacementPicture />}
        title={t("reasonTitle")}
        text={t("reasonSubtitle")}
      />
      {REPLACE_REASON_KEYS.map((reason) => (
        <TickLine
          key={reason}
          label={t(`reasonOptions.${reason}`)}
          checked={selected.includes(reason)}
          onToggle={() => onToggle(reason)}
        />
      ))}
      <SheetFooter>
        <MainButton
          label={t("reasonCta")}
          disabled={selected.length === 0}
          loading={isSubmitting}
          onPress={onSubmit}
        />
      </SheetFooter>
    </>
  );
}
