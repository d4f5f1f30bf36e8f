import { Portal } from "@rn-primitives/portal";
import { createContext, useContext, useId, type ReactNode } from "react";
import { View } from "react-native";
import { DisabledReason } from "../DisabledReason";

/** The name of the portal host at the bottom of the surrounding sheet. */
export const SheetFooterHost = createContext<string | undefined>(undefined);

interface SheetFooterProps {
  /** Why the main button is disabled, when the cause is not the user's own input. */
  reason?: string | undefined;
  children: ReactNode;
}

/**
 * Pins its children to the bottom of the sheet while the rest scrolls. They are drawn through a
 * portal, so they don't see context providers that lie inside the sheet's content.
 */
export function SheetFooter({ reason, children }: SheetFooterProps) {
  const host = useContext(SheetFooterHost);
  const name = useId();
  const content = (
    <View className="gap-2 pb-2 pt-3">
      {!!reason && <DisabledReason>{reason}</DisabledReason>}
      {children}
    </View>
  );
  if (host === undefined) return content;
  return (
    <Portal name={name} hostName={host}>
      {content}
    </Portal>
  );
}
