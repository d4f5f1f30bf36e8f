import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { getTokenIcon } from "@/i18n/tokens";
import { Badge } from "@/ui/Badge";
import { CheckCircle } from "@/ui/icons/checkCircle";
import { Image } from "@/ui/Image";
import { ThemedText } from "@/ui/ThemedText";
import type { SwapOrder, TxDetail } from "./model";

type TxDetailHeroProps = Pick<TxDetail, "amountDisplay" | "amountSubDisplay" | "status"> & {
  /** Stands in place of the status. */
  description: string | null;
};

export function TxDetailHero({
  amountDisplay,
  amountSubDisplay,
  status,
  description,
}: TxDetailHeroProps) {
  return (
    <View className="items-center gap-2 px-6 py-8">
      <ThemedText type="Heading/MD/Semi-bold" className="text-center text-neutral-900">
        {amountDisplay}
      </ThemedText>
      {!!amountSubDisplay && (
        <ThemedText type="Body/SM/Regular" className="text-neutral-600">
          {amountSubDisplay}
        </ThemedText>
      )}
      {description ? (
        <ThemedText type="Body/SM/Regular" className="text-center leading-5 text-neutral-600">
          {description}
        </ThemedText>
      ) : (
        <TxDetailStatusBadge status={status} />
      )}
    </View>
  );
}

function TxDetailStatusBadge({ status }: { status: string }) {
  const { t } = useTranslation();
  if (status !== "completed") return null;
  return (
    <View className="flex-row items-center gap-1">
      <CheckCircle className="size-4 text-success-700" />
      <ThemedText type="Body/SM/Semi-bold" className="text-success-700">
        {t("accountDetail.txDetail.status.completed")}
      </ThemedText>
    </View>
  );
}

const sideColours = {
  buy: { ground: "bg-[#EBF9EE]", text: "text-success-700" },
  sell: { ground: "bg-[#FFE6F1]", text: "text-[#CC0058]" },
};

export function SwapOrderHero({
  pairLabel,
  baseSymbol,
  side,
}: Pick<SwapOrder, "pairLabel" | "baseSymbol" | "side">) {
  const { t } = useTranslation();
  const icon = getTokenIcon(baseSymbol);
  return (
    <View className="flex-row items-center gap-3 px-4 py-6">
      {icon ? (
        <Image source={icon} className="size-7 rounded-full" />
      ) : (
        <View className="size-7 rounded-full bg-neutral-200" />
      )}
      <View className="items-start gap-1">
        <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
          {pairLabel || "--"}
        </ThemedText>
        {side && (
          <Badge className={`py-0.5 ${sideColours[side].ground}`}>
            <ThemedText type="Body/XSM/Semi-bold" className={sideColours[side].text}>
              {t(`accountDetail.txDetail.swap.${side}`)}
            </ThemedText>
          </Badge>
        )}
      </View>
    </View>
  );
}
