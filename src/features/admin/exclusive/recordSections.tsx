import type { ReactNode } from "react";
import { Loaded } from "@/ui/Loaded";
import { Spinner } from "@/ui/Spinner";
import { LoadMoreButton, totalOf, useGatheredPages } from "../kit/gatheredPages";
import { InfoRow, InfoRows, Note, Panel, Section } from "../kit/layout";
import { useAdminDaverizuzParticipants, useAdminDaverizuzResults } from "./queries";
import type { ExclusiveParticipant, ExclusiveResult } from "./records";

const pageSize = 50;

interface RecordSectionProps<Item> {
  title: string;
  emptyText: string;
  list: ReturnType<typeof useGatheredPages<Item>>;
  renderItem: (item: Item, index: number) => ReactNode;
}

const RecordSection = <Item,>({ title, emptyText, list, renderItem }: RecordSectionProps<Item>) => (
  <Section title={title} right={<Note>{totalOf(list)}</Note>}>
    <Loaded read={list} loading={<Spinner className="py-6" />} none={<Note>{emptyText}</Note>}>
      {(items) => items.map(renderItem)}
    </Loaded>
    <LoadMoreButton list={list} />
  </Section>
);

export function ExclusiveDaverizuzParticipantsSection({ campaignId }: { campaignId: string }) {
  const list = useGatheredPages(function usePage(page) {
    return useAdminDaverizuzParticipants(campaignId, { page, pageSize });
  });
  return (
    <RecordSection
      title="Participants"
      emptyText="No participants yet"
      list={list}
      renderItem={(participant, index) => <ParticipantCard key={index} participant={participant} />}
    />
  );
}

export function ExclusiveDaverizuzResultsSection({ campaignId }: { campaignId: string }) {
  const list = useGatheredPages(function usePage(page) {
    return useAdminDaverizuzResults(campaignId, { page, pageSize });
  });
  return (
    <RecordSection
      title="Results"
      emptyText="No results yet"
      list={list}
      renderItem={(result, index) => <ResultCard key={index} result={result} />}
    />
  );
}

const ParticipantCard = ({ participant }: { participant: ExclusiveParticipant }) => (
  <Panel
    title={participant.userId}
    right={<Note className="shrink-0">{participant.totalEntries} entries</Note>}
    className="gap-1"
  >
    <InfoRow label="Ambassador" value={participant.ambassadorUserId} />
    <InfoRows
      rows={{
        Joined: participant.joinedAt,
        "Card Activated": participant.activatedCardEntryAt,
        "First Spend": participant.firstSpendEntryAt,
        Drawn: participant.drawnAt,
        "Result ID": participant.resultId,
        "Prize Tier": participant.prizeTierId,
        Claimed: participant.claimedAt,
      }}
    />
  </Panel>
);

const ResultCard = ({ result }: { result: ExclusiveResult }) => (
  <Panel
    title={result.userId}
    right={
      <Note className="max-w-[65%] shrink-0">
        Rank {result.prizeTierRankIndex} — {result.prizeTierName}
      </Note>
    }
    className="gap-1"
  >
    <InfoRow label="Ambassador" value={result.ambassadorUserId} />
    <InfoRow label="State ID" value={result.userStateId} />
    <InfoRow label="Prize Tier ID" value={result.prizeTierId} />
    <InfoRows
      rows={{
        Reward: result.rewardJson && JSON.stringify(result.rewardJson),
        Claimed: result.claimedAt,
      }}
    />
    <InfoRow label="Created" value={result.createdAt} />
  </Panel>
);
