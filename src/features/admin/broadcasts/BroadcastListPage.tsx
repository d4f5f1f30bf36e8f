import { router } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { formatRelativeDateTime } from "@/i18n/dates";
import { EmptyState } from "@/ui/EmptyState";
import { IcBell } from "@/ui/icons/icBell";
import { IcPlus } from "@/ui/icons/icPlus";
import { Loaded } from "@/ui/Loaded";
import { ThemedText } from "@/ui/ThemedText";
import { AdminPage, PageAction, PageSpinner } from "../kit/AdminPage";
import { Chips } from "../kit/Chips";
import { Figure } from "../kit/Figure";
import { Panel } from "../kit/layout";
import { BroadcastStatusBadge } from "./BroadcastStatusBadge";
import { BROADCAST_STATUSES, type Broadcast } from "./model";
import { useBroadcastList } from "./queries";

const filters = ["ALL", ...BROADCAST_STATUSES] as const;

export function BroadcastListPage() {
  const [filter, setFilter] = useState<(typeof filters)[number]>("ALL");
  const list = useBroadcastList(filter === "ALL" ? undefined : { status: filter });

  return (
    <AdminPage
      title="Push Notifications"
      onRefresh={() => list.refetch()}
      actions={
        <PageAction
          label="Create Broadcast"
          icon={IcPlus}
          onPress={() => router.push("/admin/broadcasts/create")}
        />
      }
    >
      <View className="grow gap-3">
        <Chips label="Status" values={filters} value={filter} onChange={setFilter} />
        <Loaded
          read={{ ...list, data: list.data?.items }}
          loading={<PageSpinner />}
          none={
            <EmptyState
              icon={IcBell}
              title="No broadcasts found."
              message="Create a new broadcast to get started."
            />
          }
        >
          {(broadcasts) =>
            broadcasts.map((broadcast) => (
              <BroadcastListItem key={broadcast.id} broadcast={broadcast} />
            ))
          }
        </Loaded>
      </View>
    </AdminPage>
  );
}

function BroadcastListItem({ broadcast }: { broadcast: Broadcast }) {
  const { id: broadcastId, status } = broadcast;
  const { totalTargets = 0, processedCount = 0, failedCount = 0 } = broadcast;
  const hasCounters = status === "PENDING" || status === "COMPLETED";
  return (
    <Panel
      title={broadcast.title.en}
      right={<BroadcastStatusBadge status={status} />}
      onPress={() =>
        router.push({ pathname: "/admin/broadcasts/[broadcastId]", params: { broadcastId } })
      }
    >
      <ThemedText type="Body/SM/Regular" numberOfLines={2} className="leading-5 text-neutral-700">
        {broadcast.message.en}
      </ThemedText>
      <View className="flex-row flex-wrap gap-x-4 gap-y-2">
        <Figure label="Type" value={broadcast.type} />
        <Figure label="Start" value={formatRelativeDateTime(broadcast.startAt)} />
        {hasCounters && <Figure label="Sent" value={`${processedCount}/${totalTargets}`} />}
        {hasCounters && failedCount > 0 && (
          <Figure label="Failed" value={failedCount} color="text-error-700" />
        )}
      </View>
    </Panel>
  );
}
