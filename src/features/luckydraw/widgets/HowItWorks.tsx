import { View } from "react-native";
import { formatCurrency, type Decimal } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { IcBell } from "@/ui/icons/icBell";
import { type IconComponent } from "@/ui/icons/icon";
import { RewardStars } from "@/ui/icons/rewardStars";
import { Tickets } from "@/ui/icons/tickets";
import { ThemedText } from "@/ui/ThemedText";
import { IconTitle } from "./CollapsibleSection";

export function NoteCard({ icon: Icon, text }: { icon: IconComponent; text: string }) {
  return (
    <View className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-4">
      <Icon className="size-5 shrink-0 text-play-to" />
      <ThemedText type="Body/SM/Regular" className="flex-1 leading-5 text-neutral-700">
        {text}
      </ThemedText>
    </View>
  );
}

function HowItWorks({ steps }: { steps: [icon: IconComponent, text: string][] }) {
  const { t } = useTranslation();
  return (
    <View className="gap-2">
      <IconTitle title={t("luckyDrawClaim.howItWorksTitle")} />
      {steps.map(([icon, text]) => (
        <NoteCard key={text} icon={icon} text={text} />
      ))}
    </View>
  );
}

export function InstantHowItWorks({ amountText }: { amountText: string }) {
  const { t } = useTranslation();
  return (
    <HowItWorks
      steps={[
        [Tickets, t("luckyDrawClaim.enterNowTitle")],
        [RewardStars, amountText],
      ]}
    />
  );
}

export const ScheduleHowItWorks = ({ usdValue }: { usdValue: Decimal }) => (
  <HowItWorks
    steps={[
      [Tickets, "1. Join to take part in the Lucky Draw on the starting date."],
      [IcBell, "2. You will be notified to claim your reward on the day it becomes available."],
      [
        RewardStars,
        `3. You will receive a random amount between $0 - ${formatCurrency(usdValue)} on the start date.`,
      ],
    ]}
  />
);
