import { router } from "expo-router";
import { View } from "react-native";
import { Path, Svg } from "react-native-svg";
import { formatCardBalance } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Badge } from "@/ui/Badge";
import { ArrowRight } from "@/ui/icons/arrowRight";
import { CheckCircleFill } from "@/ui/icons/checkCircleFill";
import { IcLockBadge } from "@/ui/icons/icLockBadge";
import { IcTicketBold } from "@/ui/icons/icTicketBold";
import { TaskCard } from "@/ui/icons/taskCard";
import { TaskSpend } from "@/ui/icons/taskSpend";
import { RoundButton } from "@/ui/RoundButton";
import { ThemedText } from "@/ui/ThemedText";
import { getMinimumSpendCents } from "../../rewardRules";
import { Paragraph } from "../../widgets/explainers";
import type { ExclusiveCampaign, ExclusiveUserState } from "../model";
import { entryItemsOf, type EntryItem } from "./entryItems";

interface EntryConditionsProps {
  campaign: ExclusiveCampaign;
  /** Absent in a preview. */
  state?: ExclusiveUserState | null;
}

export function ExclusiveDaverizuzEntryConditions({ campaign, state }: EntryConditionsProps) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  return (
    <View className="gap-1">
      <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="text-neutral-900">
        {t("qualifyTitle")}
      </ThemedText>
      <Paragraph>{t("qualifyDescription")}</Paragraph>
      <View className="flex-row gap-3 pt-2">
        {entryItemsOf(campaign, state).map((item, place) => (
          <EntryCard key={place} item={item} />
        ))}
      </View>
    </View>
  );
}

function EntryCard({ item }: { item: EntryItem }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const minimum = getMinimumSpendCents(item);
  const { Icon, tag, title, description } =
    item.sourceType === "VEVOZAVO_CARD_ACTIVATE"
      ? {
          Icon: TaskCard,
          tag: t("qualify"),
          title: t("activateCard"),
          description: t("activateDescription"),
        }
      : {
          Icon: TaskSpend,
          tag: t("boost"),
          title: t("spendCard"),
          description:
            minimum > 0
              ? t("spendDescription", { amount: formatCardBalance(minimum) })
              : t("spendDescriptionNoMin"),
        };

  return (
    <View className="flex-1 overflow-hidden rounded-2xl bg-neutral-100">
      <View className="grow items-center gap-2 px-3 pb-2 pt-4">
        <Icon className="size-8 text-play-to" />
        <Badge className="bg-[#F3EBFD]">
          <IcTicketBold className="size-3.5 text-play-to" />
          <ThemedText type="Body/XSM/Semi-bold" className="text-[#6423C4]">
            {tag}
          </ThemedText>
        </Badge>
        <ThemedText type="Body/SM/Semi-bold" className="text-center text-neutral-900">
          {title}
        </ThemedText>
        <ThemedText type="Body/XSM/Regular" className="text-center leading-4 text-neutral-700">
          {description}
        </ThemedText>
      </View>
      <Svg aria-hidden width="100%" height={12} viewBox="0 0 160 12" preserveAspectRatio="none">
        <Path d="M0 1q80 20 160 0" fill="none" stroke="#DEE2E6" />
      </Svg>
      {item.locked && <View className="absolute inset-0 bg-neutral-200/60" />}
      <View className="h-14 items-center justify-center">
        <EntryFooter item={item} title={title} />
      </View>
    </View>
  );
}

function EntryFooter({ item, title }: { item: EntryItem; title: string }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  if (item.completed || item.locked) {
    return (
      <View
        accessible
        role="img"
        aria-label={t(item.locked ? "entryLocked" : "entryDone", { title })}
      >
        {item.locked ? (
          <IcLockBadge className="size-8 text-neutral-700" />
        ) : (
          <CheckCircleFill className="size-8 text-success-500" />
        )}
      </View>
    );
  }
  return (
    <RoundButton
      aria-label={title}
      hitSlop={6}
      onPress={() => router.dismissTo("/spend")}
      className="size-8 bg-neutral-900"
    >
      <ArrowRight className="size-4 text-white" />
    </RoundButton>
  );
}
