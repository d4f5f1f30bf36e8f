import { SpokenText } from "./SpokenText";

/** The line above a disabled main button that says why it is disabled. */
export function DisabledReason({ children }: { children: string }) {
  return (
    <SpokenText type="Body/SM/Regular" className="text-center text-neutral-700">
      {children}
    </SpokenText>
  );
}
