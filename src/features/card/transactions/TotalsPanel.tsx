import { View } from "react-native";
import { cn } from "@/core/classNames";
import { formatTransactionAmount } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import type { Totals } from "./totals";
import { tabular } from "./TransactionItem";

const sections = [
  { title: "moneyIn", lines: ["deposits", "refunds"], isIn: true },
  { title: "moneyOut", lines: ["spending", "withdrawals"], isIn: false },
] as const;

const Figure = ({ text, isIn }: { text: string; isIn: boolean }) => (
  <ThemedText
    type="Heading/XSM/Semi-bold"
    style={tabular}
    className={cn("ml-auto", isIn ? "text-success-700" : "text-error-700")}
  >
    {text}
  </ThemedText>
);

export function TotalsPanel({ totals }: { totals: Totals }) {
  const { t } = useTranslation("spend.card.transaction");
  const isGain = totals.net >= 0;
  const net = formatTransactionAmount(totals.net, true);
  return (
    <View className="gap-3 rounded-2xl bg-neutral-100 p-4">
      {sections.map(({ title, lines, isIn }) => {
        const shown = lines.filter((line) => totals[line] > 0);
        if (shown.length === 0) return null;
        return (
          <View key={title} className="gap-2">
            <ThemedText type="Body/XSM/Semi-bold" className="text-neutral-700">
              {t(title)}
            </ThemedText>
            {shown.map((line) => (
              <View key={line} className="flex-row flex-wrap items-center gap-2">
                <View
                  className={cn("size-2 rounded-full", isIn ? "bg-success-500" : "bg-error-500")}
                />
                <ThemedText type="Body/SM/Regular">{t(line)}</ThemedText>
                <Figure text={formatTransactionAmount(totals[line], isIn)} isIn={isIn} />
              </View>
            ))}
          </View>
        );
      })}
      <View className="flex-row flex-wrap items-center border-t border-neutral-300 pt-3">
        <ThemedText type="Body/SM/Semi-bold">{t("net")}</ThemedText>
        {/* A loss has no sign; its colour tells it. */}
        <Figure text={isGain ? net : net.slice(1)} isIn={isGain} />
      </View>
    </View>
  );
}
