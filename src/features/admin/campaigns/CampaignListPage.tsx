import { router, type Href } from "expo-router";
import type { ReactNode } from "react";
import { View } from "react-native";
import { formatInTimezone } from "@/features/fridaydraw/timezones";
import { EmptyState } from "@/ui/EmptyState";
import { IcGift } from "@/ui/icons/icGift";
import { IcPlus } from "@/ui/icons/icPlus";
import { AdminPage, PageAction, PageSpinner } from "../kit/AdminPage";
import { Note } from "../kit/layout";
import type { Schedule } from "./drafts";

interface CampaignListPageProps {
  title: string;
  createRoute: Href;
  isLoading: boolean;
  onRefresh: () => unknown;
  cards: ReactNode[];
  header?: ReactNode;
  footer?: ReactNode;
}

export function CampaignListPage({
  title,
  createRoute,
  isLoading,
  onRefresh,
  cards,
  header,
  footer,
}: CampaignListPageProps) {
  return (
    <AdminPage
      title={title}
      onRefresh={onRefresh}
      actions={
        <PageAction
          label="Create Campaign"
          icon={IcPlus}
          onPress={() => router.push(createRoute)}
        />
      }
    >
      {header}
      {isLoading && <PageSpinner />}
      {!isLoading && cards.length === 0 && (
        <EmptyState
          icon={IcGift}
          title="No campaigns found."
          message="Create a new campaign to get started."
        />
      )}
      {cards.length > 0 && (
        <View className="gap-3">
          {cards}
          {footer}
        </View>
      )}
    </AdminPage>
  );
}

export const Period = ({ startAt, endAt, timezone }: Schedule) => (
  <View className="flex-row flex-wrap justify-between gap-x-3 gap-y-1 border-t border-neutral-200 pt-3">
    <Note>Start: {formatInTimezone(startAt, timezone)}</Note>
    <Note>End: {formatInTimezone(endAt, timezone)}</Note>
  </View>
);
