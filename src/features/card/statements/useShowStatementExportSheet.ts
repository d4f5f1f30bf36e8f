import { useGlobalModal } from "@/ui/modal/modalStack";
import { sizedToContent } from "../widgets/SheetMessage";
import { pickCacheHitFromList } from "./model";
import { useStatementRequestList } from "./queries";
import { StatementExportContent } from "./StatementExportContent";

/** The opener takes the id of the request to show. Without one it reopens today's, or offers a new one. */
export function useShowStatementExportSheet() {
  const { showBottomSheet } = useGlobalModal();
  const requests = useStatementRequestList().data;
  return (requestId?: string) => {
    const hit = pickCacheHitFromList(requests ?? []);
    showBottomSheet({
      component: StatementExportContent,
      props: requestId
        ? { initialRequestId: requestId }
        : { initialPhase: hit?.phase ?? "idle", initialRequestId: hit?.requestId },
      options: sizedToContent,
    });
  };
}
