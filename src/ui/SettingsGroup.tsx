import { type ReactNode } from "react";
import { View } from "react-native";
import { ThemedText } from "./ThemedText";

interface SettingsGroupProps {
  title?: string | undefined;
  children: ReactNode;
  footer?: string | undefined;
  className?: string | undefined;
}

/** A titled white panel of settings rows. */
export function SettingsGroup({ title, children, footer, className }: SettingsGroupProps) {
  return (
    <View className={className ?? ""}>
      {!!title && (
        <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="py-2 text-neutral-900">
          {title}
        </ThemedText>
      )}
      <View className="overflow-hidden rounded-2xl bg-white py-2">{children}</View>
      {!!footer && (
        <ThemedText type="Body/SM/Regular" className="px-4 pt-2 text-neutral-700">
          {footer}
        </ThemedText>
      )}
    </View>
  );
}
