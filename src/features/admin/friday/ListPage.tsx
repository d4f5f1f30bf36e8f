import { router } from "expo-router";
import { View } from "react-native";
import { formatPrizePoolDisplay } from "@/features/fridaydraw/prizes/prizeTexts";
import { useCampaign } from "@/features/fridaydraw/queries";
import { CampaignListPage, Period } from "../campaigns/CampaignListPage";
import { Figure } from "../kit/Figure";
import { Panel } from "../kit/layout";
import { StatusBadge } from "../kit/StatusBadge";
import { DisplaySeriesConfig } from "./DisplaySeriesConfig";
import { useAdminCampaigns } from "./queries";
import type { FridayDrawAdminCampaign } from "./records";

export function AdminCampaignListPage() {
  const campaigns = useAdminCampaigns();
  return (
    <CampaignListPage
      title="Friday Draw Admin"
      createRoute="/fridaydraw/admin/create"
      campaigns={campaigns}
      renderCard={(campaign) => <CampaignListItem campaign={campaign} />}
      onRefresh={() => campaigns.refetch()}
      header={<DisplaySeriesConfig />}
    />
  );
}

function CampaignListItem({ campaign }: { campaign: FridayDrawAdminCampaign }) {
  const { id, name, status, configJson, joinerCount } = campaign;
  const tiers = useCampaign(id).data?.prizeTiers;
  return (
    <Panel
      title={name}
      right={<StatusBadge status={status} tone={status === "DRAWN" ? "solidSuccess" : undefined} />}
      onPress={() =>
        router.push({ pathname: "/fridaydraw/admin/[campaignId]", params: { campaignId: id } })
      }
    >
      <Figure
        label="Prize Pool"
        value={tiers ? formatPrizePoolDisplay(tiers, { tokenOnly: true }) : "--"}
      />
      <View className="flex-row gap-8">
        <Figure label="Tiers" value={tiers?.length ?? "--"} />
        <Figure label="Min Points" value={configJson?.minJoinPoints ?? "N/A"} />
        {status !== "DRAFT" && (
          <Figure label="Joiners" value={(joinerCount ?? 0).toLocaleString()} />
        )}
      </View>
      <Period {...campaign} />
    </Panel>
  );
}
