import { router } from "expo-router";
import type { ExclusiveCampaign } from "@/features/ambassador/exclusive/model";
import { formatInTimezone } from "@/features/fridaydraw/time/timezones";
import { CampaignListPage, Period } from "../campaigns/CampaignListPage";
import { Figure } from "../kit/Figure";
import { LoadMoreButton, useGatheredPages } from "../kit/gatheredPages";
import { Note, Panel } from "../kit/layout";
import { StatusBadge } from "../kit/StatusBadge";
import { useAdminDaverizuzCampaigns } from "./queries";

const usePage = (page: number) => useAdminDaverizuzCampaigns({ page, pageSize: 20 });

export function AdminExclusiveDaverizuzCampaignListPage() {
  const list = useGatheredPages(usePage);
  return (
    <CampaignListPage
      title="Exclusive Draw Admin"
      createRoute="/ambassador/admin/exclusive-draw/create"
      campaigns={list}
      renderCard={(campaign) => <ExclusiveDaverizuzCampaignListItem campaign={campaign} />}
      onRefresh={list.refresh}
      footer={<LoadMoreButton list={list} />}
    />
  );
}

function ExclusiveDaverizuzCampaignListItem({ campaign }: { campaign: ExclusiveCampaign }) {
  const { id, name, status, timezone, activatedAt, drawnAt } = campaign;
  return (
    <Panel
      title={name}
      right={<StatusBadge status={status} />}
      onPress={() =>
        router.push({
          pathname: "/ambassador/admin/exclusive-draw/[campaignId]",
          params: { campaignId: id },
        })
      }
    >
      <Figure label="Timezone" value={timezone} />
      <Period {...campaign} />
      {!!activatedAt && (
        <Note className="-mt-2 text-success-700">
          Activated: {formatInTimezone(activatedAt, timezone)}
        </Note>
      )}
      {!!drawnAt && (
        <Note className="-mt-2 text-primary-700">Drawn: {formatInTimezone(drawnAt, timezone)}</Note>
      )}
    </Panel>
  );
}
