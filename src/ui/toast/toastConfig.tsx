import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "../Button";
import { CheckCircleFill } from "../icons/checkCircleFill";
import { CloseCircleFill } from "../icons/closeCircleFill";
import { Confetti } from "../icons/confetti";
import { type IconComponent } from "../icons/icon";
import { IcClose } from "../icons/icClose";
import { IcInfo } from "../icons/icInfo";
import { SavingSafe } from "../icons/savingSafe";
import { BoxShadow } from "../theme";
import { ThemedText } from "../ThemedText";
import { hideToast, type Toast, type ToastKind } from "./toast";

type Texts = Pick<Toast, "text1" | "text2">;

type Renderer = (texts: Texts) => ReactNode;

const card =
  (Icon: IconComponent, className = "text-background"): Renderer =>
  (texts) => <ToastSuccessWrapper {...texts} icon={<Icon className={cn("size-6", className)} />} />;

const pill =
  (Icon: IconComponent, className: string): Renderer =>
  ({ text1 }) => (
    <SystemToastWrapper text1={text1} icon={<Icon className={cn("size-[19px]", className)} />} />
  );

/** The renderer for each kind of toast. */
export const toastConfig: Record<ToastKind, Renderer> = {
  success: card(Confetti),
  // Upside down, the "i" in its circle is an exclamation mark.
  error: card(IcInfo, "rotate-180 text-neutral-100"),
  // A toast without a button lets presses through to the screen below.
  info: ({ text1, text2 }) => (
    <View pointerEvents="none" className="gap-1 rounded-lg bg-neutral-900 p-4" style={BoxShadow.sm}>
      <ThemedText type="Body/SM/Regular" className="text-white">
        {text1}
      </ThemedText>
      {!!text2 && (
        <ThemedText type="Body/XSM/Regular" className="text-neutral-400">
          {text2}
        </ThemedText>
      )}
    </View>
  ),
  celebration: card(SavingSafe),
  vaultUnlock: card(Confetti),
  systemSuccess: pill(CheckCircleFill, "text-success-500"),
  systemError: pill(CloseCircleFill, "text-error-500"),
};

function ToastSuccessWrapper({ icon, text1, text2 }: Texts & { icon: ReactNode }) {
  const { t } = useTranslation();
  return (
    <View className="w-full max-w-[343px] flex-row items-center gap-4 rounded-[8px] bg-neutral-900 p-4">
      {icon}
      <View className="flex-1 gap-1">
        <ThemedText type="Body/MD/Semi-bold" className="text-background">
          {text1}
        </ThemedText>
        {!!text2 && (
          <ThemedText type="Body/SM/Regular" className="text-neutral-100">
            {text2}
          </ThemedText>
        )}
      </View>
      {/* The button takes 16 points of layout but has a touch target of 44. */}
      <Button
        variant="ghost"
        size="icon"
        aria-label={t("common.close")}
        onPress={hideToast}
        className="-m-[14px] size-11 bg-transparent p-0 active:bg-transparent"
      >
        <IcClose className="size-3 text-background" />
      </Button>
    </View>
  );
}

function SystemToastWrapper({ icon, text1 }: { icon: ReactNode; text1: string }) {
  return (
    <View
      pointerEvents="none"
      className="min-h-[50px] w-full flex-row items-center gap-[14px] rounded-2xl bg-white px-4 py-3"
      style={BoxShadow.sm}
    >
      {icon}
      <ThemedText type="Body/SM/Semi-bold" className="flex-1 text-neutral-900">
        {text1}
      </ThemedText>
    </View>
  );
}
