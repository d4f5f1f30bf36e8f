import type { ReactNode } from "react";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";

interface AccountFrameProps {
  title?: string | undefined;
  actions?: ReactNode;
  /** Scrolls by itself and keeps the bottom inset. */
  children: ReactNode;
}

/** The back button and large title that stay above an account's content. */
export function AccountFrame({ title, actions, children }: AccountFrameProps) {
  return (
    <SafeArea
      scrollable={false}
      edges={["top", "left", "right"]}
      className="bg-background"
      header={<NavigationHeader type="back" right={actions} />}
    >
      {!!title && (
        <ThemedText
          role="heading"
          type="Heading/MD/Semi-bold"
          className="px-4 py-2 text-neutral-900"
        >
          {title}
        </ThemedText>
      )}
      {children}
    </SafeArea>
  );
}
