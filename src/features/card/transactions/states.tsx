import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { IcList } from "@/ui/icons/icList";
import { Spinner } from "@/ui/Spinner";
import { SpokenText } from "@/ui/SpokenText";
import { ThemedText } from "@/ui/ThemedText";

export const Waiting = ({ text }: { text: string }) => (
  <View className="items-center gap-3 py-16">
    <Spinner size={36} />
    <ThemedText type="Body/SM/Regular" className="text-neutral-600">
      {text}
    </ThemedText>
  </View>
);

export const Failure = ({ text }: { text: string }) => (
  <SpokenText className="py-10 text-center text-error-700">{text}</SpokenText>
);

export function NoTransactions({ title }: { title: string }) {
  const { t } = useTranslation("spend.card.transaction");
  return (
    <EmptyState
      illustration={<IcList className="size-8 text-neutral-600" />}
      title={title}
      message={t("historyWillAppear")}
      className="grow-0 rounded-2xl bg-neutral-100"
    />
  );
}
