import type { ReactNode } from "react";
import { LoadMoreButton, useGatheredPages } from "../kit/gatheredPages";
import { InfoRow, InfoRows, Note, Panel, Section } from "../kit/layout";
import { useAdminDaverizuzParticipants, useAdminDaverizuzResults } from "./queries";
import type { ExclusiveParticipant, ExclusiveResult } from "./records";

const pageSize = 50;

interface RecordSectionProps {
  title: string;
  emptyText: string;
  list: ReturnType<typeof useGatheredPages<unknown>>;
  children: ReactNode;
}

const RecordSection = ({ title, emptyText, list, children }: RecordSectionProps) => (
  <Section title={title} right={<Note>{list.total} total</Note>}>
    {list.items.length === 0 && !list.isLoading && <Note>{emptyText}</Note>}
    {children}
    <LoadMoreButton list={list} />
  </Section>
);

export function ExclusiveDaverizuzParticipantsSection({ campaignId }: { campaignId: string }) {
  const list = useGatheredPages(function usePage(page) {
    return useAdminDaverizuzParticipants(campaignId, { page, pageSize });
  });
  return (
    <RecordSection title="Participants" emptyText="No participants yet" list={list}>
      {list.items.map((participant, index) => (
        <ParticipantCard key={index} participant={participant} />
      ))}
    </RecordSection>
  );
}

export function ExclusiveDaverizuzResultsSection({ campaignId }: { campaignId: string }) {
  const list = useGatheredPages(function usePage(page) {
    return useAdminDaverizuzResults(campaignId, { page, pageSize });
  });
  return (
    <RecordSection title="Results" emptyText="No results yet" list={list}>
      {list.items.map((result, index) => (
        <ResultCard key={index} result={result} />
      ))}
    </RecordSection>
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
