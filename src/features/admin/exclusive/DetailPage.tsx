import { explainFailure } from "@/core/api/explainFailure";
import { copyToClipboard } from "@/core/clipboard";
import { logger } from "@/core/logger";
import type { ExclusiveCampaign } from "@/features/ambassador/exclusive/model";
import { ErrorState } from "@/ui/ErrorState";
import { Loaded } from "@/ui/Loaded";
import { Text } from "@/ui/Text";
import { useRouteParams } from "@/ui/useRouteParams";
import { getChainIdFromBackendName } from "@/wallet/chains";
import { findFirstTokenTier } from "../campaigns/prizeAmount";
import { useCampaignDraft } from "../campaigns/useCampaignDraft";
import { AdminPage, PageAction, PageSpinner } from "../kit/AdminPage";
import { InfoRow, InfoRows, Panel } from "../kit/layout";
import { StatusBadge } from "../kit/StatusBadge";
import { VaultSection } from "../vault/VaultSection";
import { ActionButtons, backToList } from "./ActionButtons";
import { ExclusiveDaverizuzCampaignForm } from "./ExclusiveDaverizuzCampaignForm";
import { campaignDetailToForm, tokenAddressOf } from "./form";
import { formPrizeTierToDto } from "./payload";
import { useAdminDaverizuzCampaign } from "./queries";
import {
  ExclusiveDaverizuzParticipantsSection,
  ExclusiveDaverizuzResultsSection,
} from "./recordSections";
import { canSave, canTerminate } from "./status";

const unavailable = {
  title: "Campaign not available",
  message: "This campaign could not be loaded.",
};

export function AdminExclusiveDaverizuzCampaignDetailPage() {
  const { campaignId } = useRouteParams<{ campaignId: string }>();
  const campaign = useAdminDaverizuzCampaign(campaignId);
  const { error, refetch } = campaign;
  const { title, message } = error
    ? explainFailure(error, unavailable, { lng: "en" })
    : unavailable;
  const notice = (
    <AdminPage actions={<PageAction label="Back to List" onPress={backToList} />}>
      <ErrorState onRetry={refetch} title={title} message={message} />
    </AdminPage>
  );
  return (
    <Loaded
      read={campaign}
      loading={
        <AdminPage>
          <PageSpinner />
        </AdminPage>
      }
      error={notice}
      none={notice}
    >
      {(data) => <DetailContent key={data.id} campaign={data} refetch={refetch} />}
    </Loaded>
  );
}

interface DetailContentProps {
  campaign: ExclusiveCampaign;
  refetch: ReturnType<typeof useAdminDaverizuzCampaign>["refetch"];
}

function DetailContent({ campaign, refetch }: DetailContentProps) {
  const { id, name, status } = campaign;
  const tokenTier = findFirstTokenTier(campaign.prizeTiers);
  const { form, vault, prizeToken, edit, pickToken, reload } = useCampaignDraft({
    campaign,
    refetch,
    toForm: campaignDetailToForm,
    isReadOnly: !canSave(status),
    vault: {
      status,
      accounts: campaign.vaultAccounts.filter(({ chain }) => getChainIdFromBackendName(chain)),
      chainType: tokenTier?.chainType,
      tokenSymbol: tokenTier?.tokenPresentation?.symbol ?? undefined,
      tokenAddress: tokenAddressOf(tokenTier),
    },
  });

  return (
    <AdminPage
      title={name}
      right={<StatusBadge status={status} />}
      onRefresh={reload}
      actions={
        (canSave(status) || canTerminate(status)) && (
          <ActionButtons campaign={campaign} form={form} reload={reload} />
        )
      }
    >
      <CampaignMetadataSection campaign={campaign} />
      <ExclusiveDaverizuzCampaignForm
        form={form}
        onChange={edit}
        readOnly={!canSave(status)}
        prizeToken={prizeToken}
        vaultSection={
          vault.accounts.length > 0 && (
            <VaultSection
              variant="exclusive"
              vault={vault}
              prizes={form.prizeTiers.map(formPrizeTierToDto)}
              onTokenChange={pickToken}
            />
          )
        }
      />
      <ExclusiveDaverizuzParticipantsSection campaignId={id} />
      <ExclusiveDaverizuzResultsSection campaignId={id} />
    </AdminPage>
  );
}

function CampaignMetadataSection({ campaign }: { campaign: ExclusiveCampaign }) {
  const copyId = () =>
    void copyToClipboard(campaign.id).catch((error) => logger.warn("Failed to copy text", error));
  return (
    <Panel title="Campaign Info" className="gap-2">
      <InfoRow label="ID" value={campaign.id} onPress={copyId}>
        <Text aria-hidden className="text-sm" onPress={copyId}>
          📋
        </Text>
      </InfoRow>
      <InfoRows
        rows={{
          "Created By": campaign.createdBy?.includes("@") ? campaign.createdBy : null,
          "Created At": campaign.createdAt,
          "Updated At": campaign.updatedAt,
          "Activated At": campaign.activatedAt,
          "Closed At": campaign.closedAt,
          "Draw Started": campaign.drawStartedAt,
          "Drawn At": campaign.drawnAt,
        }}
      />
    </Panel>
  );
}
