import { useEffect, useRef } from "react";
import { useTranslation } from "@/i18n/i18n";
import { LoaderButton } from "@/ui/LoaderButton";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { Text } from "@/ui/Text";
import { useBusyAction } from "@/ui/useBusyAction";
import { MainButton } from "../widgets/MainButton";
import { SheetMessage } from "../widgets/SheetMessage";
import { defaultLastThreeMonthsRange } from "./model";
import { StatementPicture } from "./StatementPicture";
import { useStatementJob, type StatementJobOptions } from "./useStatementJob";

export function StatementExportContent({
  initialPhase,
  initialRequestId,
  onDismiss,
}: StatementJobOptions & { onDismiss: () => void }) {
  const { t } = useTranslation("spend.card.statement.sheet");
  const job = useStatementJob({ initialPhase, initialRequestId });
  const { phase, isStarting, isDownloading } = job;

  const latest = useRef(job);
  latest.current = job;
  useEffect(() => () => latest.current.onSheetDismiss(), []);

  const [isBusy, download] = useBusyAction(async () => {
    if (await job.download()) onDismiss();
  });

  return (
    <>
      <SheetMessage
        picture={<StatementPicture phase={phase} />}
        title={t(phase === "idle" ? "title" : `${phase}Title`)}
        text={(phase === "failed" && job.request?.errorMessage) || t(`${phase}Body`)}
      />
      {phase !== "generating" && (
        <SheetFooter>
          {phase === "idle" && (
            <MainButton
              label={t("generateCta")}
              disabled={isStarting}
              onPress={() => job.start(defaultLastThreeMonthsRange())}
            />
          )}
          {phase === "ready" && (
            <LoaderButton
              size="lg"
              className="bg-neutral-900"
              disabled={isBusy}
              loading={isDownloading}
              showChildrenOnLoading
              onPress={download}
            >
              <Text>{t(isDownloading ? "downloadingCta" : "downloadCta")}</Text>
            </LoaderButton>
          )}
          {phase === "failed" && (
            <MainButton label={t("tryAgainCta")} disabled={isStarting} onPress={job.retry} />
          )}
        </SheetFooter>
      )}
    </>
  );
}
