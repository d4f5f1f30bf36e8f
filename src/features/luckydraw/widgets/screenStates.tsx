import { type ReactNode } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { IcGift } from "@/ui/icons/icGift";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";

/* What a screen shows in place of its draw. Each keeps a header, so that the user can always leave. */

interface StateProps {
  type?: "close" | "back";
}

function StateScreen({ type, children }: StateProps & { children: ReactNode }) {
  return (
    <SafeArea className="bg-background" header={<NavigationHeader type={type} />}>
      <View className="grow items-center justify-center pb-14">{children}</View>
    </SafeArea>
  );
}

export const MessageScreen = ({ text }: { text: string }) => (
  <StateScreen>
    <ThemedText className="text-neutral-600">{text}</ThemedText>
  </StateScreen>
);

export const SpinnerScreen = (props: StateProps) => (
  <StateScreen {...props}>
    <Spinner size={36} />
  </StateScreen>
);

export function DrawNotFoundScreen(props: StateProps) {
  const { t } = useTranslation("luckyDrawDetail");
  return (
    <StateScreen {...props}>
      <EmptyState icon={IcGift} title={t("notFoundTitle")} message={t("notFoundDesc")} />
    </StateScreen>
  );
}
