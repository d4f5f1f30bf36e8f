import { useFocusEffect, useRouter } from "expo-router";
import { useCallback, useState } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { SpokenText } from "@/ui/SpokenText";
import { Text } from "@/ui/Text";
import { useAssistRecords } from "../queries";
import type { FridayDrawAssistRecord } from "../replies";
import { LinkField } from "../widgets/LinkField";
import { Section, type CampaignSectionProps } from "../widgets/Section";
import {
  pickShownRecord,
  resolveInviterHandle,
  resolveInviterHeading,
  resolveJoinedEntries,
} from "./assistRecords";
import { FriendRow } from "./FriendRow";
import { extractInviteCodeFromValue } from "./inviteLinks";

/** The invited side: a field for a friend's link, and afterwards whose link it was. */
export function InviteLinkSection({ campaignId, disabled = false }: CampaignSectionProps) {
  const { data } = useAssistRecords(campaignId);
  const record = pickShownRecord(data?.records ?? []);
  if (record) return <JoinedFrom record={record} />;
  return <PasteForm isBlocked={disabled || data?.canAssistCurrentCampaign === false} />;
}

function JoinedFrom({ record }: { record: FridayDrawAssistRecord }) {
  const { t } = useTranslation("fridayDraw.inviteLink");
  const name = resolveInviterHeading(record);
  return (
    <Section title={name ? t("joinedFromUser", { name }) : t("joinedFromFallback")}>
      <View className="rounded-2xl bg-neutral-100 p-4">
        <FriendRow
          name={resolveInviterHandle(record) ?? t("joinedFromFallback")}
          entries={resolveJoinedEntries(record) || null}
        />
      </View>
    </Section>
  );
}

const getInputBorderClass = (isFilled: boolean, hasError: boolean) =>
  hasError
    ? "border-error-500 focus:border-error-500"
    : isFilled
      ? "border-neutral-900"
      : "border-neutral-300";

function PasteForm({ isBlocked }: { isBlocked: boolean }) {
  const { t } = useTranslation("fridayDraw.inviteLink");
  const router = useRouter();
  const [text, setText] = useState("");
  const [hasError, setError] = useState(false);
  const [isNavigating, setNavigating] = useState(false);
  useFocusEffect(useCallback(() => setNavigating(false), []));

  function handleAddInviteLink() {
    const inviteCode = extractInviteCodeFromValue(text);
    setError(!inviteCode);
    if (!inviteCode) return;
    setNavigating(true);
    router.push({ pathname: "/fridaydraw/help/reveal", params: { inviteCode } });
  }

  const isFilled = text.trim() !== "";
  const isUsable = !isBlocked && !isNavigating;
  return (
    <Section title={t("title")} description={t("description")}>
      <View className="flex-row gap-2">
        <LinkField
          label={t("description")}
          placeholder={t("placeholder")}
          value={text}
          onChangeText={(typed) => {
            setText(typed);
            setError(false);
          }}
          editable={isUsable}
          className={getInputBorderClass(isFilled, hasError)}
        />
        <Button
          className="bg-neutral-900 px-5"
          disabled={!isUsable || !isFilled}
          onPress={handleAddInviteLink}
        >
          <Text>{t("add")}</Text>
        </Button>
      </View>
      {hasError && (
        <SpokenText type="Body/XSM/Regular" className="-mt-1 text-error-700">
          {t("invalidLinkMessage")}
        </SpokenText>
      )}
    </Section>
  );
}
