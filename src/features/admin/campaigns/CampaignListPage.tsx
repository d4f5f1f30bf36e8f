import { router, type Href } from "expo-router";
import type { ReactNode } from "react";
import { View } from "react-native";
import type { Read } from "@/core/reads";
import { formatInTimezone } from "@/features/fridaydraw/time/timezones";
import { EmptyState } from "@/ui/EmptyState";
import { IcGift } from "@/ui/icons/icGift";
import { IcPlus } from "@/ui/icons/icPlus";
import { PagedList } from "@/ui/PagedList";
import { AdminPage, PageAction, PageSpinner } from "../kit/AdminPage";
import { Note } from "../kit/layout";
import type { Schedule } from "./drafts";

interface CampaignListPageProps<Campaign> {
  title: string;
  createRoute: Href;
  campaigns: Read<Campaign[]> & { isLoading: boolean };
  renderCard: (campaign: Campaign) => ReactNode;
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
      scrollable={false}
      actions={
        <PageAction
          label="Create Campaign"
          icon={IcPlus}
          onPress={() => router.push(createRoute)}
        />
      }
    >
      <PagedList
        query={campaigns}
        items={campaigns.data ?? []}
        // A list that grows page by page can hold an item twice.
        keyExtractor={(_, index) => String(index)}
        renderItem={renderCard}
        onRefresh={onRefresh}
        header={header && <View className="pb-6">{header}</View>}
        footer={footer && <View className="pt-3">{footer}</View>}
        skeleton={<PageSpinner />}
        empty={
          <EmptyState
            icon={IcGift}
            title="No campaigns found."
            message="Create a new campaign to get started."
          />
        }
        contentContainerStyle={{ paddingTop: 8 }}
      />
    </AdminPage>
  );
}

export const Period = ({ startAt, endAt, timezone }: Schedule) => (
  <View className="flex-row flex-wrap justify-between gap-x-3 gap-y-1 border-t border-neutral-200 pt-3">
    <Note>Start: {formatInTimezone(startAt, timezone)}</Note>
    <Note>End: {formatInTimezone(endAt, timezone)}</Note>
  </View>
);
