import { useQueryClient } from "@tanstack/react-query";
import { useSetAtom } from "jotai";
import { useState } from "react";
import { logger } from "@/core/logger";
import { i18n } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { TRANSACTION_TYPES } from "../transactions/model";
import { dismissRequestAtom } from "./dismissed";
import { phaseOf, type StatementPeriod, type StatementPhase } from "./model";
import {
  statementKeys,
  useCreateStatementRequest,
  useFetchDownloadUrl,
  useStatementRequestDetail,
} from "./queries";
import { shareStatementPdf } from "./shareStatementPdf";

const log = logger.child({ hook: "useStatementJob" });

export interface StatementJobOptions {
  initialPhase?: StatementPhase | undefined;
  initialRequestId?: string | undefined;
}

/** Follows one statement from its request to its download. */
export function useStatementJob({
  initialPhase = "idle",
  initialRequestId,
}: StatementJobOptions = {}) {
  const client = useQueryClient();
  const dismiss = useSetAtom(dismissRequestAtom);
  const [requestId, setRequestId] = useState(initialRequestId);
  const request = useStatementRequestDetail(requestId).data ?? null;
  const create = useCreateStatementRequest();
  const fetchUrl = useFetchDownloadUrl();

  let phase = initialPhase;
  if (requestId) phase = request ? phaseOf(request) : "generating";

  async function start({ startAt, endAt }: StatementPeriod) {
    try {
      const { id } = await create.mutateAsync({ startAt, endAt, type: TRANSACTION_TYPES });
      if (id) setRequestId(id);
    } catch (error) {
      log.warn("start() failed", error);
    }
  }

  /** Tells whether the user got the file. If not, the request stays, so that they can try again. */
  async function download(): Promise<boolean> {
    if (!requestId) return false;
    const isShared = await fetchUrl.mutateAsync({ requestId }).then(shareStatementPdf, (error) => {
      log.warn("download() failed", { error: error as unknown, trackingId: requestId });
      return false;
    });
    if (isShared) await dismiss(requestId);
    else toast.error(i18n.t("spend.card.statement.sheet.downloadFailed"));
    void client.invalidateQueries({ queryKey: statementKeys.all });
    return isShared;
  }

  return {
    phase,
    request,
    start,
    retry: async () => request && start(request),
    download,
    /** A request that is still being built stays on the home banner. */
    onSheetDismiss() {
      if (request && phase !== "generating") void dismiss(request.id);
    },
    isStarting: create.isPending,
    isDownloading: fetchUrl.isPending,
  };
}
