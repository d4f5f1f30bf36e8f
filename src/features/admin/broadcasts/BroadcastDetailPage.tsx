import type { ReactNode } from "react";
import { systemAlert } from "@/device/systemAlert";
import { formatRelativeDateTime } from "@/i18n/dates";
import { Button } from "@/ui/Button";
import { EmptyState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { goBack } from "@/ui/goBack";
import { IcBell } from "@/ui/icons/icBell";
import { Loaded } from "@/ui/Loaded";
import { Text } from "@/ui/Text";
import { useRouteParams } from "@/ui/useRouteParams";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { AdminPage, PageSpinner } from "../kit/AdminPage";
import { alertError, alertSuccess, attempt } from "../kit/alerts";
import { Figure } from "../kit/Figure";
import { Columns, Note, Panel } from "../kit/layout";
import { BroadcastForm } from "./BroadcastForm";
import { BroadcastStatusBadge } from "./BroadcastStatusBadge";
import { unclearedFields } from "./draft";
import type { Broadcast, BroadcastRequest } from "./model";
import { useBroadcast, useCancelBroadcast, useUpdateBroadcast } from "./queries";

const page = (content: ReactNode) => <AdminPage>{content}</AdminPage>;

export function BroadcastDetailPage() {
  const { broadcastId } = useRouteParams<{ broadcastId?: string }>();
  const broadcast = useBroadcast(broadcastId);
  return (
    <Loaded
      read={broadcast}
      loading={page(<PageSpinner />)}
      error={page(<ErrorState onRetry={broadcast.refetch} />)}
      none={page(<EmptyState icon={IcBell} title="Broadcast not found" />)}
    >
      {(data) => <BroadcastDetail broadcast={data} />}
    </Loaded>
  );
}

function BroadcastDetail({ broadcast }: { broadcast: Broadcast }) {
  const { id, status } = broadcast;
  const update = useUpdateBroadcast();
  const cancel = useCancelBroadcast();
  const whenInFront = useWhenInFront();

  const save = (request: BroadcastRequest) =>
    attempt("Failed to update broadcast", async () => {
      const kept = unclearedFields(request, await update.mutateAsync({ id, request }));
      if (kept.length === 0) return alertSuccess("Broadcast updated successfully!");
      alertError(
        `Could not clear: ${kept.join(", ")}. Your other changes were saved. To send without it, cancel this broadcast and create a new one.`,
      );
    });

  const cancelNow = () =>
    attempt("Failed to cancel broadcast", async () => {
      await cancel.mutateAsync(id);
      alertSuccess("Broadcast cancelled.", () => whenInFront(goBack));
    });

  const askToCancel = () =>
    systemAlert(
      "Cancel Broadcast",
      "Are you sure you want to cancel this broadcast? This action cannot be undone.",
      [
        { text: "No", style: "cancel" },
        { text: "Yes, Cancel", style: "destructive", onPress: () => void cancelNow() },
      ],
    );

  const cancelButton = (status === "READY" || status === "PENDING") && (
    <Button
      variant="outline"
      className="border-error-500"
      disabled={cancel.isPending}
      onPress={askToCancel}
    >
      <Text className="text-error-700">Cancel Broadcast</Text>
    </Button>
  );

  return (
    <BroadcastForm
      key={id}
      title="Broadcast Detail"
      initial={broadcast}
      editable={status === "READY"}
      submitLabel="Save Changes"
      isSubmitting={update.isPending}
      onSubmit={save}
      extraActions={cancelButton}
    >
      {status !== "READY" && <BroadcastStats broadcast={broadcast} />}
    </BroadcastForm>
  );
}

function BroadcastStats({ broadcast }: { broadcast: Broadcast }) {
  const { status, startedAt, completedAt } = broadcast;
  const { totalTargets = 0, processedCount = 0, failedCount = 0 } = broadcast;
  const tile = { type: "Heading/SM/Semi-bold" } as const;
  return (
    <Panel title="Broadcast Stats" right={<BroadcastStatusBadge status={status} />}>
      <Columns>
        <Figure {...tile} label="Total Targets" value={totalTargets.toLocaleString()} />
        <Figure {...tile} label="Processed" value={processedCount.toLocaleString()} />
        <Figure
          {...tile}
          label="Failed"
          value={failedCount.toLocaleString()}
          color={failedCount > 0 && "text-error-700"}
        />
      </Columns>
      {!!startedAt && <Note>Started: {formatRelativeDateTime(startedAt)}</Note>}
      {!!completedAt && <Note>Completed: {formatRelativeDateTime(completedAt)}</Note>}
    </Panel>
  );
}
