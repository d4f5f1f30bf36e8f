import { router, type Href } from "expo-router";
import type { ReactNode } from "react";
import { View } from "react-native";
import type { Read } from "@/core/reads";
import { formatInTimezone } from "@/features/fridaydraw/time/timezones";
import { EmptyState } from "@/ui/EmptyState";
import { IcGift } from "@/ui/icons/icGift";
import { IcPlus } from "@/ui/icons/icPlus";
import { Loaded } from "@/ui/Loaded";
import { AdminPage, PageAction, PageSpinner } from "../kit/AdminPage";
import { Note } from "../kit/layout";
import type { Schedule } from "./drafts";

interface CampaignListPageProps<Campaign> {
  title: string;
  createRoute: Href;
  campaigns: Read<Campaign[]>;
  renderCard: (campaign: Campaign, index: number) => ReactNode;
  onRefresh: () => unknown;
  header?: ReactNode;
  footer?: ReactNode;
}

export function CampaignListPage<Campaign>({
  title,
  createRoute,
  campaigns,
  renderCard,
  onRefresh,
  header,
  footer,
}: CampaignListPageProps<Campaign>) {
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
      <Loaded
        read={campaigns}
        loading={<PageSpinner />}
        none={
          <EmptyState
            icon={IcGift}
            title="No campaigns found."
            message="Create a new campaign to get started."
          />
        }
      >
        {(known) => (
          <View className="gap-3">
            {known.map(renderCard)}
            {footer}
          </View>
        )}
      </Loaded>
    </AdminPage>
  );
}

export const Period = ({ startAt, endAt, timezone }: Schedule) => (
  <View className="flex-row flex-wrap justify-between gap-x-3 gap-y-1 border-t border-neutral-200 pt-3">
    <Note>Start: {formatInTimezone(startAt, timezone)}</Note>
    <Note>End: {formatInTimezone(endAt, timezone)}</Note>
  </View>
);
