import { View } from "react-native";
import { FadingStrip } from "@/features/fridaydraw/detail/FadingStrip";
import { formatCurrency } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Badge } from "@/ui/Badge";
import { IcInfo } from "@/ui/icons/icInfo";
import { IcUser } from "@/ui/icons/icUser";
import { InfoTip } from "@/ui/InfoTip";
import { ThemedText } from "@/ui/ThemedText";
import { EntriesTicket, Treasure } from "../../widgets/illustrations";
import type { ResolvedPrizeTier, TokenTier } from "../prizePool";

/** The prize tiers side by side. */
export function PrizeStrip({ tiers }: { tiers: ResolvedPrizeTier[] }) {
  if (tiers.length === 0) return null;
  return (
    <FadingStrip contentClassName="justify-center">
      {[...tiers]
        .sort((a, b) => a.rankIndex - b.rankIndex)
        .map((prize) => (
          <PrizeTierCell key={prize.id} prize={prize} />
        ))}
    </FadingStrip>
  );
}

const inTokens = (prize: TokenTier) => `${prize.formattedTokenAmount} ${prize.displaySymbol}`;

function PrizeTierCell({ prize }: { prize: ResolvedPrizeTier }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  let amount = "—-";
  if (prize.kind === "entries") amount = t("entriesAwardAmount", { count: prize.entriesAward });
  if (prize.kind === "token") {
    const usd = prize.perWinnerUsd;
    amount = usd === null ? inTokens(prize) : formatCurrency(usd, { precision: 0 });
  }

  return (
    <View className="min-w-20 max-w-[110px] grow items-center gap-1 px-1">
      {prize.kind === "entries" ? <EntriesTicket /> : <Treasure size={48} />}
      <ThemedText type="Body/XSM/Regular" numberOfLines={1} className="text-neutral-300">
        {prize.name}
      </ThemedText>
      <ThemedText
        type="Heading/XSM/Semi-bold"
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.6}
        className="text-white"
      >
        {amount}
      </ThemedText>
      {prize.kind === "token" && !prize.isStable && prize.perWinnerUsd !== null && (
        <InfoTip label={prize.displaySymbol} content={inTokens(prize)} maxWidth={200}>
          <View className="flex-row items-center gap-1">
            <ThemedText type="Body/XSM/Regular" className="text-neutral-300">
              {prize.displaySymbol}
            </ThemedText>
            <IcInfo className="size-3.5 text-neutral-300" />
          </View>
        </InfoTip>
      )}
      <Badge className="mt-auto py-0.5">
        <IcUser className="size-3 text-white" />
        <ThemedText type="Body/XSM/Semi-bold" className="text-white">
          {prize.winners ?? "∞"}
        </ThemedText>
      </Badge>
    </View>
  );
}
