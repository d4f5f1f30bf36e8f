import { ThemedText } from "./ThemedText";

/** The line above a disabled main button that says why it is disabled. */
export function DisabledReason({ children }: { children: string }) {
  return (
    <ThemedText role="alert" type="Body/SM/Regular" className="text-center text-neutral-700">
      {children}
    </ThemedText>
  );
}
