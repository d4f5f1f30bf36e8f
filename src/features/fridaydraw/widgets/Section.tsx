import { type ReactNode } from "react";
import { View } from "react-native";
import { IconTitle } from "@/features/luckydraw/widgets/CollapsibleSection";
import { ThemedText } from "@/ui/ThemedText";

/** What every section of the joined state takes. */
export interface CampaignSectionProps {
  campaignId: string;
  /** The campaign takes no more entries. */
  disabled?: boolean | undefined;
}

interface SectionProps {
  title: string;
  description?: string | undefined;
  children: ReactNode;
}

export function Section({ title, description, children }: SectionProps) {
  return (
    <View className="gap-3">
      <View className="gap-1">
        <IconTitle title={title} />
        {!!description && (
          <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
            {description}
          </ThemedText>
        )}
      </View>
      {children}
    </View>
  );
}
