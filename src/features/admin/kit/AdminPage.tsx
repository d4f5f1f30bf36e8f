import type { ReactNode } from "react";
import { View } from "react-native";
import { BottomAction } from "@/ui/BottomAction";
import type { IconComponent } from "@/ui/icons/icon";
import { LoaderButton } from "@/ui/LoaderButton";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

interface AdminPageProps {
  title?: string | undefined;
  /** At the right end of the header. */
  right?: ReactNode;
  /** The buttons that are pinned to the bottom. */
  actions?: ReactNode;
  onRefresh?: (() => unknown) | undefined;
  /** False when the only child is a `PagedList`, which scrolls by itself. */
  scrollable?: boolean | undefined;
  children: ReactNode;
}

/** Longer titles don't fit a narrow phone in the header's usual size. */
const LONG_TITLE = 21;

/** The frame of every administration screen. Its children are the page's sections. */
export function AdminPage({
  title = "",
  right,
  actions,
  onRefresh,
  scrollable = true,
  children,
}: AdminPageProps) {
  return (
    <SafeArea
      className="bg-background"
      scrollable={scrollable}
      keyboardAwareScroll={scrollable}
      onRefresh={onRefresh}
      bottomAction={actions ? <BottomAction>{actions}</BottomAction> : undefined}
      header={
        <NavigationHeader type="back" right={right}>
          {!!title && (
            <ThemedText
              role="heading"
              type={title.length > LONG_TITLE ? "Heading/XSM/Semi-bold" : "Heading/SM/Semi-bold"}
              numberOfLines={1}
              className="flex-1 text-neutral-900"
            >
              {title}
            </ThemedText>
          )}
        </NavigationHeader>
      }
    >
      {scrollable ? <View className="grow gap-6 px-4 pb-6 pt-2">{children}</View> : children}
    </SafeArea>
  );
}

export const PageSpinner = () => <Spinner size={36} className="grow py-10" />;

const grounds = {
  primary: "",
  success: "bg-success-700",
  warning: "bg-warning-700",
  error: "bg-error-700",
};

interface PageActionProps {
  label: string;
  onPress: () => unknown;
  tone?: keyof typeof grounds;
  icon?: IconComponent;
  loading?: boolean | undefined;
  disabled?: boolean | undefined;
}

export function PageAction({
  label,
  onPress,
  tone = "primary",
  icon: Icon,
  ...state
}: PageActionProps) {
  return (
    <LoaderButton className={grounds[tone]} onPress={() => void onPress()} {...state}>
      {Icon && <Icon className="size-5" />}
      <Text>{label}</Text>
    </LoaderButton>
  );
}
