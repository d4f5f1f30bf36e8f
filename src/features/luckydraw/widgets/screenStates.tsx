import { type ReactNode } from "react";
import { View } from "react-native";
import type { Read } from "@/core/reads";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { IcGift } from "@/ui/icons/icGift";
import { Loaded } from "@/ui/Loaded";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";

/* What a screen shows in place of its draw. Each keeps a header, so that the user can always leave. */

interface StateProps {
  type?: "close" | "back" | undefined;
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

function DrawNotFoundScreen(props: StateProps) {
  const { t } = useTranslation("luckyDrawDetail");
  return (
    <StateScreen {...props}>
      <EmptyState icon={IcGift} title={t("notFoundTitle")} message={t("notFoundDesc")} />
    </StateScreen>
  );
}

export const FailedScreen = ({ type, onRetry }: StateProps & { onRetry: () => unknown }) => (
  <StateScreen type={type}>
    <ErrorState onRetry={onRetry} />
  </StateScreen>
);

interface DrawScreenProps<Draw> extends StateProps {
  read: Read<Draw | null>;
  loading?: ReactNode;
  none?: ReactNode;
  children: (draw: Draw) => ReactNode;
}

/** The screen of one draw, or what stands in its place until it is known. */
export function DrawScreen<Draw extends object>({
  type,
  read,
  loading = <SpinnerScreen type={type} />,
  none = <DrawNotFoundScreen type={type} />,
  children,
}: DrawScreenProps<Draw>) {
  const error = <FailedScreen type={type} onRetry={() => read.refetch()} />;
  return (
    <Loaded<Draw | null> read={read} loading={loading} error={error} none={none}>
      {children}
    </Loaded>
  );
}
