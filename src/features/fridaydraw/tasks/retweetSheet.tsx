import { useState } from "react";
import { View } from "react-native";
import { explainFailure } from "@/core/api/explainFailure";
import { logger } from "@/core/logger";
import { openUrl } from "@/device/browser";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { isCaptchErr } from "@/shell/captcha/captcha";
import { Button } from "@/ui/Button";
import { Input } from "@/ui/Input";
import { LoaderButton } from "@/ui/LoaderButton";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Text } from "@/ui/Text";
import { useBusyAction } from "@/ui/useBusyAction";
import { LinkField } from "../widgets/LinkField";
import { Section } from "../widgets/Section";
import {
  buildRetweetTextWithUserInput,
  isPostLink,
  postIntentLink,
  type PostIngredients,
} from "./post";

interface RetweetProps extends PostIngredients {
  retweetSourceLink: string;
  /** Resolves with whether the post was verified. */
  onManualVerify: (postLink: string) => Promise<boolean>;
}

const MIN_MESSAGE = 5;
const MAX_MESSAGE = 200;

export function RetweetContent({
  retweetSourceLink,
  onManualVerify,
  onDismiss,
  ...ingredients
}: RetweetProps & { onDismiss: () => void }) {
  const { t } = useTranslation("fridayDraw.earnMore");
  const [message, setMessage] = useState("");
  const [link, setLink] = useState("");

  function post() {
    const text = buildRetweetTextWithUserInput({ ...ingredients, userInput: message.trim() });
    openUrl(postIntentLink(text, retweetSourceLink)).catch((error: unknown) =>
      logger.error("Failed to open X", error),
    );
  }

  const [isVerifying, submit] = useBusyAction(async () => {
    const postLink = link.trim();
    if (!isPostLink(postLink))
      return systemAlert(t("invalidTweetUrl"), t("invalidTweetUrlMessage"));
    try {
      if (await onManualVerify(postLink)) onDismiss();
    } catch (error) {
      if (!isCaptchErr(error)) {
        const own = { title: t("verifyFailed"), message: t("verifyFailedMessage") };
        const { title, message } = explainFailure(error, own);
        systemAlert(title, message);
      }
    }
  });

  return (
    <View className="gap-6 pb-4">
      <Section title={t("retweetStep1")}>
        <Input
          multiline
          numberOfLines={4}
          maxLength={MAX_MESSAGE}
          textAlignVertical="top"
          aria-label={t("retweetSheetInputPlaceholder")}
          placeholder={t("retweetSheetInputPlaceholder")}
          value={message}
          onChangeText={setMessage}
          className="h-28 py-3"
        />
        <Button
          className="bg-neutral-900"
          disabled={message.trim().length < MIN_MESSAGE}
          onPress={post}
        >
          <Text>{t("retweetSheetPostButton")}</Text>
        </Button>
      </Section>
      <Section title={t("retweetStep2")}>
        <View className="flex-row gap-2">
          <LinkField
            label={t("retweetStep2")}
            placeholder={t("retweetVerifyPlaceholder")}
            value={link}
            onChangeText={setLink}
            editable={!isVerifying}
          />
          <LoaderButton
            className="min-w-[88px] bg-neutral-900"
            loading={isVerifying}
            disabled={!link.trim()}
            onPress={submit}
          >
            <Text>{t("submit")}</Text>
          </LoaderButton>
        </View>
      </Section>
    </View>
  );
}

export function useShowRetweetSheet() {
  const { t } = useTranslation();
  const { showBottomSheet } = useGlobalModal();
  return (props: RetweetProps) =>
    void showBottomSheet({
      title: t("fridayDraw.earnMore.retweetSheetTitle"),
      component: RetweetContent,
      props,
      options: {
        snapPoints: ["55%", "90%"],
        initialSnapIndex: 0,
        enablePanDownToClose: true,
        scrollable: true,
        showHandle: true,
        keyboardBehavior: "interactive",
        keyboardBlurBehavior: "restore",
      },
    });
}
