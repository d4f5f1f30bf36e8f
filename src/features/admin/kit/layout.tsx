import { Children, type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import type { IconComponent } from "@/ui/icons/icon";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

interface GroupProps {
  title?: string | undefined;
  /** At the right end of the title's line. */
  right?: ReactNode;
  className?: string | undefined;
  children?: ReactNode;
}

export function Section({ title, right, className, children }: GroupProps) {
  return (
    <View className={cn("gap-3", className)}>
      <View className="flex-row items-center justify-between gap-3">
        <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="shrink text-neutral-900">
          {title}
        </ThemedText>
        {right}
      </View>
      {children}
    </View>
  );
}

/** A grey card. With `onPress` the whole card is a button. */
export function Panel({
  title,
  right,
  className,
  onPress,
  children,
}: GroupProps & { onPress?: () => void }) {
  const classes = cn("gap-3 rounded-2xl bg-neutral-100 p-4", className);
  const content = (
    <>
      {title !== undefined && (
        <View className="flex-row items-center justify-between gap-3">
          <ThemedText
            type="Body/SM/Semi-bold"
            numberOfLines={1}
            className="shrink text-neutral-900"
          >
            {title}
          </ThemedText>
          {right}
        </View>
      )}
      {children}
    </>
  );
  if (!onPress) return <View className={classes}>{content}</View>;
  return (
    <Pressable role="button" onPress={onPress} className={cn(classes, "active:opacity-70")}>
      {content}
    </Pressable>
  );
}

/** Puts its children side by side, in equal widths. */
export function Columns({ children }: { children: ReactNode }) {
  return (
    <View className="flex-row items-end gap-2">
      {Children.map(children, (child) => child && <View className="flex-1">{child}</View>)}
    </View>
  );
}

export function Note({ className, children }: Pick<GroupProps, "className" | "children">) {
  return (
    <ThemedText type="Body/XSM/Regular" className={cn("leading-4 text-neutral-700", className)}>
      {children}
    </ThemedText>
  );
}

interface InfoRowProps {
  label: string;
  value?: string | null | undefined;
  className?: string | undefined;
  /** For amounts, which must never be cut. */
  wraps?: boolean | undefined;
  onPress?: (() => void) | undefined;
  /** Follows the value. */
  children?: ReactNode;
}

/** A label and its value on one line. */
export function InfoRow({ label, value, className, wraps, onPress, children }: InfoRowProps) {
  return (
    <View className={cn("flex-row items-center gap-2", className)}>
      <ThemedText type="Body/SM/Regular" className="mr-auto text-neutral-700">
        {label}
      </ThemedText>
      <ThemedText
        type="Body/SM/Regular"
        {...(!wraps && { numberOfLines: 1 })}
        className="flex-1 text-right text-neutral-900"
        {...(onPress && { onPress, role: "button" })}
      >
        {value}
      </ThemedText>
      {children}
    </View>
  );
}

/** The rows whose value is not empty. */
export const InfoRows = ({ rows }: { rows: Record<string, InfoRowProps["value"]> }) =>
  Object.entries(rows).map(
    ([label, value]) => !!value && <InfoRow key={label} label={label} value={value} />,
  );

/** A small icon with a full-size touch target, which takes no more room than the icon. */
export function IconAction({
  icon: Icon,
  label,
  onPress,
}: {
  icon: IconComponent;
  label: string;
  onPress: () => unknown;
}) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={() => void onPress()}
      className="-m-3 p-3 active:opacity-60"
    >
      <Icon className="size-5 text-neutral-700" />
    </Pressable>
  );
}
