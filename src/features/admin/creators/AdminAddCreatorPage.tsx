import { useState } from "react";
import { View } from "react-native";
import { formatRelativeDateTime } from "@/i18n/dates";
import { div, toBigNumber } from "@/i18n/format";
import { EmptyState } from "@/ui/EmptyState";
import { Users } from "@/ui/icons/users";
import { Loaded } from "@/ui/Loaded";
import { Spinner } from "@/ui/Spinner";
import { AdminPage, PageAction } from "../kit/AdminPage";
import { alertSuccess, alertValidation, attempt } from "../kit/alerts";
import { emptyIfStill, TextField } from "../kit/fields";
import { Figure } from "../kit/Figure";
import { LoadMoreButton, totalOf, useGatheredPages } from "../kit/gatheredPages";
import { Note, Panel, Section } from "../kit/layout";
import { EmailField } from "./EmailField";
import type { AdminAmbassadorListItem } from "./model";
import { useAdminAmbassadorList, useGrantAmbassador } from "./queries";

export const AdminAddCreatorPage = () => (
  <AdminPage title="Add Creator">
    <CreatorGrantForm />
    <CreatorListSection />
  </AdminPage>
);

function CreatorGrantForm() {
  const [email, setEmail] = useState("");
  const [reason, setReason] = useState("");
  const grant = useGrantAmbassador();

  async function submit() {
    const address = email.trim();
    if (!address) return alertValidation("Email is required");
    await attempt("Failed to add creator", async () => {
      await grant.mutateAsync({ email: address, reason: reason.trim() || undefined });
      setEmail(emptyIfStill(email));
      setReason(emptyIfStill(reason));
      alertSuccess(`Creator access granted to ${address}`);
    });
  }

  return (
    <Panel title="Grant Creator Access">
      <EmailField label="Email *" value={email} onChangeText={setEmail} />
      <TextField
        multiline
        label="Reason (optional)"
        placeholder="Why grant creator access?"
        autoCapitalize="sentences"
        value={reason}
        onChangeText={setReason}
      />
      <PageAction label="Add Creator" loading={grant.isPending} onPress={submit} />
    </Panel>
  );
}

const useCreatorPage = (page: number) =>
  useAdminAmbassadorList({ page, pageSize: 50, sortType: "AMBASSADOR_SINCE", sortOrder: "desc" });

function CreatorListSection() {
  const list = useGatheredPages(useCreatorPage);
  return (
    <Section title="Current Creators" right={<Note>{totalOf(list)}</Note>}>
      <Loaded
        read={list}
        loading={<Spinner className="py-6" />}
        none={<EmptyState icon={Users} title="No creators found" />}
      >
        {(creators) =>
          creators.map((creator, index) => <CreatorRow key={index} creator={creator} />)
        }
      </Loaded>
      <LoadMoreButton list={list} />
    </Section>
  );
}

const dollars = (cents: string) =>
  `$${toBigNumber(div(Number.parseInt(cents, 10) || 0, 100)).toFixed(2)}`;

const CreatorRow = ({ creator }: { creator: AdminAmbassadorListItem }) => (
  <Panel title={creator.email || creator.userId}>
    <View className="flex-row flex-wrap justify-between gap-2">
      <Figure label="Code" value={creator.inviteCode} className="min-w-16" />
      <Figure label="Referrals" value={creator.referralCount} />
      <Figure label="Unpaid" value={dollars(creator.totalUnpaidUsdCents)} className="min-w-12" />
      <Figure label="Paid" value={dollars(creator.totalPaidUsdCents)} className="min-w-12" />
    </View>
    <Note>Since {formatRelativeDateTime(creator.ambassadorSinceAt)}</Note>
  </Panel>
);
