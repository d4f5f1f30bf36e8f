import { formatCustom, formatDateKey } from "@/i18n/dates";
import { floor } from "@/i18n/format";
import {
  cryptoSideOf,
  getIntentLatestStatus,
  newestFirst,
  type OnramperIntent,
} from "../intents/model";
import { parseOnramperTokenId } from "../tokens";

export interface IntentDateGroup {
  dateKey: string;
  displayDate: string;
  intents: OnramperIntent[];
}

/** Groups by the local day on which each intent was started, newest first. */
export function groupIntentsByDate(intents: OnramperIntent[]): IntentDateGroup[] {
  const groups: IntentDateGroup[] = [];
  for (const intent of newestFirst(intents, ({ createdAt }) => createdAt)) {
    const dateKey = formatDateKey(intent.createdAt);
    const last = groups.at(-1);
    if (last?.dateKey === dateKey) last.intents.push(intent);
    else {
      const displayDate = formatCustom(intent.createdAt, "d MMMM");
      groups.push({ dateKey, displayDate, intents: [intent] });
    }
  }
  return groups;
}

export function describeIntent(intent: OnramperIntent) {
  const [report] = intent.webhooks;
  const isSale = intent.type === "SELL";
  const status = getIntentLatestStatus(intent);
  const { cryptoId, amount } = cryptoSideOf(report, isSale);
  const hasAmount = status === "completed" && amount !== undefined;
  return {
    isSale,
    status,
    symbol: parseOnramperTokenId(cryptoId)?.symbol ?? "USDC",
    amount: hasAmount ? `${isSale ? "-" : "+"}$${floor(amount)}` : "--",
    time: report?.statusDate ?? intent.createdAt,
  };
}
