import { ThemedText } from "@/ui/ThemedText";

export const SectionHeading = ({ children }: { children: string }) => (
  <ThemedText role="heading" type="Heading/SM/Semi-bold" className="px-4 text-neutral-900">
    {children}
  </ThemedText>
);
