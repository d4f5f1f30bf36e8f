import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { DisabledReason } from "./DisabledReason";

interface BottomActionProps {
  /** Why the button is disabled, when the cause is not the user's own input. */
  reason?: string | undefined;
  className?: string | undefined;
  children: ReactNode;
}

/** Holds a screen's main button. Pass it to `SafeArea` as `bottomAction`. */
export function BottomAction({ reason, className, children }: BottomActionProps) {
  return (
    <View className={cn("gap-2 bg-background px-4 pb-4 pt-2", className)}>
      {!!reason && <DisabledReason>{reason}</DisabledReason>}
      {children}
    </View>
  );
}
