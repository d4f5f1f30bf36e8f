import { useEffect, useState } from "react";
import { View } from "react-native";
import { onAppCovered } from "@/device/appCovered";
import { useTranslation } from "@/i18n/i18n";
import { CopyButton } from "@/ui/CopyButton";
import { useGlobalModal, type SheetContentProps } from "@/ui/modal/modalStack";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { ThemedText } from "@/ui/ThemedText";
import { useToggleCardLock } from "../data/mutations";
import { LIFETIME_MS } from "../secure/useSecureSession";
import { MainButton } from "../widgets/MainButton";
import { ReplacementPicture } from "../widgets/pictures";
import { SheetMessage, sizedToContent } from "../widgets/SheetMessage";

export interface CardDetails {
  nameOnCard: string;
  cardNumber: string;
  cvc: string;
  expiry: string;
}

const detailRows = [
  ["nameOnCard", "cardDetailsNameOnCard"],
  ["cardNumber", "cardDetailsCardNumber"],
  ["cvc", "cardDetailsCvc"],
  ["expiry", "cardDetailsExpiry"],
] as const;

/**
 * Hides the details from the recent apps. People switch between a shop and this sheet, so it stays open for
 * that, but whoever picks up the phone later has to pass the biometric guard.
 */
export function CardDetailsSheet({ onDismiss, ...details }: CardDetails & SheetContentProps) {
  const { t } = useTranslation("spend.card.settings");
  const [end] = useState(() => Date.now() + LIFETIME_MS);
  const [isCovered, setCovered] = useState(false);
  useEffect(
    () =>
      onAppCovered((covered) => {
        if (!covered && Date.now() > end) onDismiss();
        else setCovered(covered);
      }),
    [end, onDismiss],
  );
  return (
    <View className="gap-2">
      {detailRows.map(([field, label]) => (
        <View
          key={field}
          role="group"
          aria-label={t(label)}
          className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 py-3 pl-4 pr-3"
        >
          <View className="flex-1 gap-0.5">
            <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
              {t(label)}
            </ThemedText>
            <ThemedText
              type="Body/MD/Semi-bold"
              className="min-h-5"
              style={{ fontVariant: ["tabular-nums"] }}
            >
              {isCovered ? "••••" : details[field] || "--"}
            </ThemedText>
          </View>
          <CopyButton
            text={details[field]}
            className="size-10 rounded-full bg-white px-0"
            iconClassName="size-5 text-neutral-900"
          />
        </View>
      ))}
    </View>
  );
}

interface FreezeSheetProps extends SheetContentProps {
  /** As asked. Another phone may freeze the card meanwhile, and the same press must not unfreeze it then. */
  freezes: boolean;
}

function CardUpdateFreezeSheet({ freezes, onDismiss }: FreezeSheetProps) {
  const { t } = useTranslation("spend.card.settings");
  const { toggleLock, isPending } = useToggleCardLock();
  return (
    <SheetFooter>
      <MainButton
        label={t(freezes ? "freezeCard" : "unfreezeCard")}
        loading={isPending}
        onPress={() => toggleLock(freezes).then(onDismiss)}
      />
    </SheetFooter>
  );
}

export function useShowCardUpdateFreeze() {
  const { t } = useTranslation("spend.card.settings");
  const { showBottomSheet } = useGlobalModal();
  return (freezes: boolean) =>
    void showBottomSheet({
      title: t(freezes ? "freezeConfirmTitle" : "unfreezeConfirmTitle"),
      ...(freezes && { message: t("freezeConfirmDescription") }),
      component: CardUpdateFreezeSheet,
      props: { freezes },
      options: sizedToContent,
    });
}

function AutoReplacementNoticeSheet({ onDismiss }: { onDismiss: () => void }) {
  const { t } = useTranslation("spend.card.replace");
  return (
    <>
      <SheetMessage
        picture={<ReplacementPicture />}
        title={t("successTitle")}
        text={t("successBody")}
      />
      <SheetFooter>
        <MainButton label={t("successCta")} onPress={onDismiss} />
      </SheetFooter>
    </>
  );
}

export function useShowAutoReplacementNotice() {
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({ component: AutoReplacementNoticeSheet, options: sizedToContent });
}
