import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { EmptyState } from "@/ui/EmptyState";
import { IcGift } from "@/ui/icons/icGift";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useMyReferral } from "../../queries";
import { Paragraph } from "../../widgets/explainers";
import { InfoButton } from "../../widgets/InfoButton";
import type { ExclusiveDrawStatus } from "../drawStatus";
import { useShowExclusiveDaverizuzInfo } from "../infoSheet";
import type { ExclusiveCampaign, ExclusiveUserState } from "../model";
import { useExclusiveDaverizuz } from "../useExclusiveDaverizuz";
import { ExclusiveDaverizuzWinnersList } from "../WinnersList";
import { ExclusiveDaverizuzDetailHero } from "./DetailHero";
import { ExclusiveDaverizuzEntryConditions } from "./EntryConditions";
import { ExclusiveDaverizuzResultBanner } from "./ResultBanner";

export const ExclusiveDrawScreen = () => <ExclusiveDaverizuzDetailPage />;

export function ExclusiveDaverizuzDetailPage() {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const draw = useExclusiveDaverizuz();
  const { state, campaign, drawStatus } = draw;
  const referrerName = useMyReferral().data?.ambassadorUsername ?? null;
  const showInfo = useShowExclusiveDaverizuzInfo();
  const header = <NavigationHeader type="back" />;

  if (draw.isLoading || !campaign || draw.isTerminated) {
    return (
      <SafeArea className="bg-background" header={header}>
        <View className="grow justify-center pb-14">
          {draw.isLoading ? (
            <Spinner size={36} />
          ) : (
            <EmptyState icon={IcGift} title={t("noActiveDraw")} />
          )}
        </View>
      </SafeArea>
    );
  }

  // In an archived campaign, a reward that was never claimed is lost.
  const isWinner = !!state?.reward && (!draw.isExpired || !!state.claimedAt);
  return (
    <SafeArea className="bg-background" header={header} onRefresh={draw.refresh}>
      <View className="gap-6 px-4 pb-6">
        <View className="gap-3">
          <View className="flex-row items-center gap-1">
            <ThemedText
              role="heading"
              type="Heading/SM/Semi-bold"
              className="shrink text-neutral-900"
            >
              {t("title")}
            </ThemedText>
            <InfoButton label={t("infoSheet.title")} onPress={() => showInfo(referrerName)} />
          </View>
          <ExclusiveDaverizuzDetailHero
            campaign={campaign}
            isDrawn={drawStatus !== "active"}
            referrerName={referrerName}
          />
        </View>
        {!state ? (
          <PreviewView campaign={campaign} />
        ) : draw.isEnded || draw.isExpired ? (
          <EndedView {...{ state, isWinner, drawStatus }} onDraw={draw.handleDraw} />
        ) : (
          <JoinedView {...{ campaign, state, drawStatus }} />
        )}
      </View>
    </SafeArea>
  );
}

const PreviewView = ({ campaign }: { campaign: ExclusiveCampaign }) => (
  <ExclusiveDaverizuzEntryConditions campaign={campaign} />
);

interface JoinedViewProps {
  campaign: ExclusiveCampaign;
  state: ExclusiveUserState;
  drawStatus: ExclusiveDrawStatus;
}

function JoinedView({ campaign, state, drawStatus }: JoinedViewProps) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  return (
    <>
      {drawStatus === "awaitingResult" && (
        <View className="flex-row items-center justify-center gap-2">
          <Spinner size={18} className="opacity-60" />
          <Paragraph>{t("drawInProgress")}</Paragraph>
        </View>
      )}
      <ExclusiveDaverizuzEntryConditions campaign={campaign} state={state} />
    </>
  );
}

interface EndedViewProps {
  state: ExclusiveUserState;
  isWinner: boolean;
  drawStatus: ExclusiveDrawStatus;
  onDraw: () => void;
}

function EndedView({ state, isWinner, drawStatus, onDraw }: EndedViewProps) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  return (
    <>
      {drawStatus === "ready" ? (
        <Button size="lg" className="bg-neutral-900" onPress={() => onDraw()}>
          <Text>{t("drawNow")}</Text>
        </Button>
      ) : (
        <ExclusiveDaverizuzResultBanner reward={(isWinner && state.reward) || null} />
      )}
      {drawStatus === "claimed" && isWinner && (
        <Button size="lg" disabled>
          <Text>{t("prizeClaimed")}</Text>
        </Button>
      )}
      <ExclusiveDaverizuzWinnersList campaignId={state.campaignId} />
    </>
  );
}
