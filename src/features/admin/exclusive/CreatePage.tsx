import { useState } from "react";
import { useReplaceScreen } from "@/ui/useReplaceScreen";
import { getDefaultChainId } from "@/wallet/chains";
import { BasicInformation, DefaultsNote } from "../campaigns/campaignFields";
import { AdminPage, PageAction } from "../kit/AdminPage";
import { alertError, attempt } from "../kit/alerts";
import { Note, Section } from "../kit/layout";
import { buildVaultSelection } from "../vault/selection";
import { TokenField } from "../vault/TokenField";
import { usePrizeTokens } from "../vault/usePrizeTokens";
import { makeDefaultForm } from "./form";
import { formToCreatePayload } from "./payload";
import { useCreateDaverizuzCampaign } from "./queries";

export function AdminExclusiveDaverizuzCreatePage() {
  const create = useCreateDaverizuzCampaign();
  const replaceScreen = useReplaceScreen();
  const { options, find } = usePrizeTokens();
  const [form, setForm] = useState(makeDefaultForm);
  const [selection, setSelection] = useState(() =>
    buildVaultSelection({ tokenOptions: options, evmChainId: getDefaultChainId() }),
  );
  const token = find(selection.selectedChainId, { symbol: selection.selectedSymbol });

  function handleCreate() {
    if (!token) return alertError("Token registry not ready. Please wait and try again.");
    return attempt("Failed to create campaign", async () => {
      const { campaignId } = await create.mutateAsync(formToCreatePayload(form, token));
      replaceScreen({
        pathname: "/ambassador/admin/exclusive-draw/[campaignId]",
        params: { campaignId },
      });
    });
  }

  return (
    <AdminPage
      title="Create Exclusive Campaign"
      actions={
        <PageAction
          label="Create Campaign"
          loading={create.isPending}
          disabled={!token}
          onPress={handleCreate}
        />
      }
    >
      <BasicInformation
        values={form}
        onChange={(change) => setForm((old) => ({ ...old, ...change }))}
      />
      <Section title="Prize Token">
        <TokenField options={options} selection={selection} onChange={setSelection} />
        <Note>The selected token determines the chain for prize tiers and vault provisioning.</Note>
      </Section>
      <DefaultsNote />
    </AdminPage>
  );
}
