import { useRef, useState, type ReactNode } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "../Button";
import type { IconComponent } from "../icons/icon";
import { LoaderButton } from "../LoaderButton";
import { Sheet, type SheetHandle } from "../modal/Sheet";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { Text } from "../Text";
import { ThemedText } from "../ThemedText";

interface ConfirmSheetProps {
  icon: IconComponent;
  title: string;
  /** The detail rows of the transfer. */
  children: ReactNode;
  warning: string;
  /** The part of the warning that is shown in bold. */
  strongWarning?: string | undefined;
  /** Why the transfer can't be confirmed. */
  problem?: string | undefined;
  isLoading: boolean;
  isBlocked: boolean;
  confirmLabel: string;
  processingLabel: string;
  /** If it throws or rejects, the user may confirm again. */
  onConfirm: () => unknown;
  onFailure: (error: unknown) => void;
  onCancel: () => void;
  onDismiss: () => void;
}

/** Asks for confirmation of a transfer. `onConfirm` runs once, however often the button is pressed. */
export function ConfirmSheet({
  icon: Icon,
  title,
  children,
  warning,
  strongWarning,
  problem,
  isLoading,
  isBlocked,
  confirmLabel,
  processingLabel,
  onConfirm,
  onFailure,
  onCancel,
  onDismiss,
}: ConfirmSheetProps) {
  const { t } = useTranslation();
  const sheet = useRef<SheetHandle>(null);
  const [isProcessing, setProcessing] = useState(false);
  // A ref, because two presses can arrive before the next render.
  const isConfirmed = useRef(false);

  const close = () => (sheet.current ? sheet.current.close() : onDismiss());
  const confirm = async () => {
    if (isConfirmed.current || isLoading || isBlocked) return;
    isConfirmed.current = true;
    setProcessing(true);
    try {
      await onConfirm();
      close();
    } catch (error) {
      onFailure(error);
      isConfirmed.current = false;
      setProcessing(false);
    }
  };
  const cancel = () => {
    onCancel();
    close();
  };

  return (
    <Sheet
      ref={sheet}
      label={title}
      options={{ enableDynamicSizing: true, enablePanDownToClose: true }}
      onClose={onDismiss}
    >
      <View className="gap-5">
        <View className="items-center gap-3">
          <View className="size-14 items-center justify-center rounded-full bg-primary-100">
            <Icon width={28} height={28} className="text-primary-500" />
          </View>
          <ThemedText
            role="heading"
            type="Heading/SM/Semi-bold"
            className="text-center text-neutral-900"
          >
            {title}
          </ThemedText>
        </View>

        <View className="gap-4 rounded-2xl bg-neutral-100 p-4">{children}</View>

        <View className="gap-2">
          <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-700">
            {warning}
          </ThemedText>
          {!!strongWarning && (
            <ThemedText type="Body/SM/Semi-bold" className="leading-5 text-neutral-900">
              {strongWarning}
            </ThemedText>
          )}
        </View>

        <SheetFooter reason={problem}>
          <View className="flex-row gap-3">
            <Button
              variant="secondary"
              size="lg"
              disabled={isProcessing}
              onPress={cancel}
              className="flex-1 bg-neutral-200 px-2"
            >
              <Text className="text-neutral-900">{t("common.cancel")}</Text>
            </Button>
            <LoaderButton
              size="lg"
              disabled={isProcessing || isBlocked}
              loading={isLoading && !problem}
              showChildrenOnLoading
              onPress={() => void confirm()}
              className="flex-1 bg-neutral-900 px-2"
            >
              <Text>{isProcessing ? processingLabel : confirmLabel}</Text>
            </LoaderButton>
          </View>
        </SheetFooter>
      </View>
    </Sheet>
  );
}
