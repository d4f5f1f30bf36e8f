import { useState } from "react";
import { goBack } from "@/ui/goBack";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { getBackendChainName, getDefaultChainId } from "@/wallet/chains";
import { BasicInformation, DefaultsNote } from "../campaigns/campaignFields";
import { defaultBasics } from "../campaigns/drafts";
import { AdminPage, PageAction } from "../kit/AdminPage";
import { alertError, alertSuccess, attempt } from "../kit/alerts";
import { TextField } from "../kit/fields";
import { Section } from "../kit/layout";
import { buildCreateRequest, type NewCampaign } from "./form";
import { useCreateCampaign } from "./queries";

const initialValues = (): NewCampaign => ({
  ...defaultBasics("Test Draw 1#4"),
  orgType: "FRIDAY_DRAW_SERIES",
  minJoinPoints: "100",
  claimDays: "3",
});

export function AdminCreateCampaignPage() {
  const create = useCreateCampaign();
  const whenInFront = useWhenInFront();
  const [values, setValues] = useState(initialValues);
  const edit = (change: Partial<NewCampaign>) => setValues((old) => ({ ...old, ...change }));

  function submit() {
    const chainType = getBackendChainName(getDefaultChainId());
    if (!chainType) return alertError("Chain type is required");
    return attempt("Failed to create campaign", async () => {
      await create.mutateAsync(buildCreateRequest(values, chainType));
      alertSuccess("Campaign created successfully!", () => whenInFront(goBack));
    });
  }

  return (
    <AdminPage
      title="Create Campaign"
      actions={<PageAction label="Create Campaign" loading={create.isPending} onPress={submit} />}
    >
      <BasicInformation values={values} onChange={edit} />
      <Section title="Series Association (Optional)">
        <TextField
          label="Org Type"
          placeholder="FRIDAY_DRAW_SERIES"
          value={values.orgType}
          onChangeText={(text) => edit({ orgType: text.replace(/\s/g, "") })}
        />
      </Section>
      <Section title="Campaign Config">
        <TextField
          label="Min Join Points (minimum Zorvi Points required to join)"
          placeholder="1000"
          keyboardType="numeric"
          value={values.minJoinPoints}
          onChangeText={(minJoinPoints) => edit({ minJoinPoints })}
        />
        <TextField
          label="Claim Expire Days (days after draw to claim reward)"
          placeholder="3"
          keyboardType="numeric"
          value={values.claimDays}
          onChangeText={(claimDays) => edit({ claimDays })}
        />
      </Section>
      <DefaultsNote />
    </AdminPage>
  );
}
