import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Separator } from "@/ui/Separator";
import { ThemedText } from "@/ui/ThemedText";
import type { AmbassadorSimulationResult } from "../creators/model";
import type { ExclusiveEntryVerifyResult } from "../exclusive/records";
import { Note, Panel, Section } from "../kit/layout";

type Value = string | number | null | undefined;

const yesOrNo = (value: boolean) => (value ? "Yes" : "No");

function ResultRow({ label, value, isError }: { label: string; value: Value; isError: boolean }) {
  return (
    <View className="flex-row gap-3">
      <ThemedText type="Body/SM/Regular" className="text-neutral-700">
        {label}
      </ThemedText>
      <ThemedText
        type="Body/SM/Regular"
        numberOfLines={2}
        className={cn("flex-1 text-right", isError ? "text-error-700" : "text-neutral-900")}
      >
        {value}
      </ThemedText>
    </View>
  );
}

/** Rows without a value are left out. */
const ResultBlock = ({ title, rows }: { title: string; rows: Record<string, Value> }) => (
  <Panel title={title}>
    {Object.entries(rows)
      .filter(([, value]) => value || value === 0)
      .map(([label, value]) => (
        <ResultRow key={label} label={label} value={value} isError={label === "Error"} />
      ))}
  </Panel>
);

const ResultSection = (props: { title: string; subject: string; children: ReactNode }) => (
  <Section title={props.title}>
    <Separator />
    <Note>{props.subject}</Note>
    {props.children}
  </Section>
);

const entryRows = (entry: Omit<ExclusiveEntryVerifyResult, "userId">) => ({
  Verified: yesOrNo(entry.verified),
  Campaign: entry.campaignId,
  "Joined Campaign": entry.joinedCampaignId,
  "Awarded Entries": entry.awardedEntries,
  "Total Entries": entry.totalEntries,
  Reason: entry.reason,
});

export function LastSimulationResultSection({ result }: { result: AmbassadorSimulationResult }) {
  const { ambassadorReward: reward, daverizuzEntry: entry } = result;
  const event = "spendAmountCents" in result ? "First Spend" : "Card Activation";
  return (
    <ResultSection title="Last Simulation Result" subject={`${event} - ${result.userId}`}>
      <ResultBlock
        title="Ambassador Reward"
        rows={{
          Rewarded: yesOrNo(reward.rewarded),
          "Already Rewarded": reward.alreadyRewarded ? "Yes" : undefined,
          Earned: reward.earnedUsdCents && `${reward.earnedUsdCents} cents`,
          Ambassador: reward.ambassadorUserId,
          Reason: reward.reason,
          Error: reward.error,
        }}
      />
      <ResultBlock title="Daverizuz Entry" rows={{ ...entryRows(entry), Error: entry.error }} />
    </ResultSection>
  );
}

export const LastVerifyResultSection = ({
  name,
  result,
}: {
  name: string;
  result: ExclusiveEntryVerifyResult;
}) => (
  <ResultSection title="Last Verify Result" subject={`${name} - ${result.userId}`}>
    <ResultBlock title="Daverizuz Verify" rows={entryRows(result)} />
  </ResultSection>
);
