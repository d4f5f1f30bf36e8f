import { useId, useState, type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { labelledBy } from "@/device/labelledBy";
import { useTranslation } from "@/i18n/i18n";
import { gapBetween } from "@/i18n/joinTexts";
import { BottomAction } from "@/ui/BottomAction";
import { ErrorState } from "@/ui/ErrorState";
import { CheckCircle } from "@/ui/icons/checkCircle";
import { SpinnerCircle } from "@/ui/icons/spinnerCircle";
import { Input } from "@/ui/Input";
import { Loaded } from "@/ui/Loaded";
import { LoaderButton } from "@/ui/LoaderButton";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { SpokenText } from "@/ui/SpokenText";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import { useBusyAction } from "@/ui/useBusyAction";
import type { ReferralBinding } from "../model";
import { useBindReferral, useMyReferral } from "../queries";
import { Paragraph, Strong } from "../widgets/explainers";
import { ScreenTitle } from "../widgets/ListScreen";
import { buildAmbassadorInviteLink, extractInviteCodeFromLink } from "./inviteLink";

export const ReferrerScreen = () => <ReferrerBindingPage />;

const header = <NavigationHeader type="back" />;
const page = (content: ReactNode) => (
  <SafeArea className="bg-background" header={header}>
    {content}
  </SafeArea>
);

export function ReferrerBindingPage() {
  const referral = useMyReferral();
  return (
    <Loaded
      read={referral}
      loading={page(<Spinner iconComponent={SpinnerCircle} className="flex-1 pb-14" />)}
      error={page(<ErrorState onRetry={referral.refetch} />)}
      none={<ReferrerForm binding={null} />}
    >
      {(binding) => <ReferrerForm binding={binding} />}
    </Loaded>
  );
}

/** Shows the binding once there is one, because it can't be changed. */
function ReferrerForm({ binding }: { binding: ReferralBinding | null }) {
  const { t } = useTranslation();
  const description = t("ambassador.referrer.description");
  const warning = t("ambassador.referrer.warning");
  const bind = useBindReferral();
  const [text, setText] = useState("");
  const [hasFocus, setFocus] = useState(false);
  const labelId = useId();

  const inviteCode = extractInviteCodeFromLink(text);
  const isValid = !!binding || inviteCode !== null;
  const showInvalid = !isValid && !hasFocus && text.trim() !== "";

  const [isSaving, save] = useBusyAction(async () => {
    if (!inviteCode) return;
    try {
      await bind.mutateAsync({ inviteCode });
      toast.success(t("ambassador.referrer.saveSuccess"));
      setText("");
    } catch (error) {
      toastFailure(error, t("ambassador.referrer.saveFailed"));
    }
  });

  return (
    <SafeArea
      className="bg-background"
      keyboardAwareScroll
      header={header}
      bottomAction={
        !binding && (
          <BottomAction>
            <LoaderButton
              size="lg"
              disabled={!inviteCode}
              loading={isSaving}
              onPress={() => save()}
            >
              <Text>{t("common.save")}</Text>
            </LoaderButton>
          </BottomAction>
        )
      }
    >
      <View className="gap-2 px-4 py-2">
        <ScreenTitle>{t("ambassador.referrer.title")}</ScreenTitle>
        <Paragraph>
          {description}
          {gapBetween(description, warning)}
          <Strong>{warning}</Strong>
        </Paragraph>
        <ThemedText nativeID={labelId} type="Body/SM/Semi-bold" className="pt-4 text-neutral-900">
          {t("ambassador.referrer.inputLabel")}
        </ThemedText>
        <View className="justify-center">
          <Input
            aria-label={t("ambassador.referrer.inputLabel")}
            {...labelledBy(labelId)}
            placeholder={t("ambassador.referrer.inputPlaceholder")}
            value={binding ? buildAmbassadorInviteLink(binding.inviteCode) : text}
            editable={!binding && !isSaving}
            autoCapitalize="none"
            autoCorrect={false}
            onChangeText={setText}
            onFocus={() => setFocus(true)}
            onBlur={() => setFocus(false)}
            className={cn(
              "pr-11 opacity-100",
              isValid && "border-success-500 focus:border-success-500",
              showInvalid && "border-error-500",
            )}
          />
          {isValid && (
            <View pointerEvents="none" className="absolute right-3">
              <CheckCircle className="size-5 text-success-500" />
            </View>
          )}
        </View>
        {binding && (
          <ThemedText type="Body/SM/Regular" className="text-success-700">
            {t("ambassador.referrer.linkedTo", { username: binding.inviteCode })}
          </ThemedText>
        )}
        {showInvalid && (
          <SpokenText type="Body/SM/Regular" className="text-error-700">
            {t("ambassador.referrer.invalid")}
          </SpokenText>
        )}
      </View>
    </SafeArea>
  );
}
