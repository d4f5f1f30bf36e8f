import { router } from "expo-router";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import type { ExclusiveDrawStatus } from "@/features/ambassador/exclusive/drawStatus";
import { useShowExclusiveDaverizuzInfo } from "@/features/ambassador/exclusive/infoSheet";
import type { ExclusiveCampaign } from "@/features/ambassador/exclusive/model";
import { useExclusivePrizePool } from "@/features/ambassador/exclusive/useExclusivePrizePool";
import { useMyReferral } from "@/features/ambassador/queries";
import { formatCurrency } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { CrownPicture } from "./artwork";
import { ActionButton, CardButton } from "./CardButton";
import { CardCountdown } from "./CardCountdown";
import {
  CardBadge,
  CardBody,
  CardFrame,
  CardTitle,
  expiredBadge,
  PictureColumn,
} from "./CardFrame";
import { PrizeBlock } from "./PrizeBlock";

const open = () => router.push("/ambassador/exclusive-draw");

interface CtaButtonProps {
  drawStatus: ExclusiveDrawStatus;
  hasPrize: boolean;
  onPress: () => void;
  expanded: boolean;
}

function CtaButton({ drawStatus, hasPrize, ...props }: CtaButtonProps) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  switch (drawStatus) {
    case "ready":
      return <CardButton label={t("claimCta")} variant="solid" {...props} />;
    case "claimed":
      if (!hasPrize) return <ActionButton action="noPrize" {...props} />;
      return (
        <CardButton
          label={t(props.expanded ? "prizeClaimed" : "claimed")}
          variant="disabled"
          {...props}
        />
      );
    case "expired":
    case "archived":
      return <CardButton label={t("expired")} variant="disabled" {...props} />;
    default:
      return <CardButton label={t("view")} variant="solid" minWidth={85} {...props} />;
  }
}

interface ExclusiveCardProps {
  campaign: ExclusiveCampaign;
  drawStatus: ExclusiveDrawStatus;
  hasPrize: boolean;
  expanded?: boolean;
  className?: string;
}

export function ExclusiveDaverizuzCard({
  campaign,
  drawStatus,
  hasPrize,
  expanded = false,
  className,
}: ExclusiveCardProps) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const { totalUsd, nonStableTooltipText } = useExclusivePrizePool(campaign.prizeTiers);
  const referrerName = useMyReferral().data?.ambassadorUsername;
  const showInfo = useShowExclusiveDaverizuzInfo();
  const isGreyed = drawStatus === "expired" || drawStatus === "archived";
  const tone = isGreyed ? "gray" : "dark";

  const badge = isGreyed ? (
    <CardBadge label={t("expired")} {...expiredBadge} />
  ) : (
    <CardBadge label={t("inviteOnly")} ground="rgba(217, 193, 249, 0.2)" ink="#E5D4FC" />
  );
  const prize = (
    <PrizeBlock
      label={t("totalPrizePool")}
      amount={totalUsd === null ? "--" : formatCurrency(totalUsd, { precision: 0 })}
      tooltip={nonStableTooltipText}
      expanded={expanded}
      className={expanded ? "" : "flex-1"}
    />
  );
  const button = <CtaButton {...{ drawStatus, hasPrize, expanded }} onPress={open} />;
  return (
    <CardFrame
      onPress={open}
      className={cn("flex-row bg-white", expanded ? "min-h-60" : "min-h-[144px]", className)}
    >
      <PictureColumn tone={tone} badge={badge}>
        <CrownPicture tone={tone} size={expanded ? 130 : 74} />
      </PictureColumn>
      <CardBody expanded={expanded}>
        <CardTitle title={t("title")} onPress={open} onInfo={() => showInfo(referrerName)} />
        {expanded ? (
          <>
            {prize}
            {button}
          </>
        ) : (
          <View className="flex-row items-center gap-1">
            {prize}
            {button}
          </View>
        )}
        <CardCountdown
          endAt={drawStatus === "active" ? campaign.endAt : undefined}
          color="#8338EC"
        />
      </CardBody>
    </CardFrame>
  );
}
