import { View } from "react-native";
import { CollapsibleHeader } from "@/ui/CollapsibleHeader";
import { Line, Section } from "../widgets";

export function TestCollapsiblePage() {
  return (
    <CollapsibleHeader title="Test Collapsible Header" className="bg-neutral-100">
      <View className="gap-3 p-4">
        {Array.from({ length: 20 }, (_, index) => (
          <Section
            key={index}
            title={`Test Item ${index + 1}`}
            className="border border-neutral-200"
          >
            <Line>
              This is a test item description. When you scroll up the page, the header will
              automatically collapse, and the title will transition from below the back button to
              the right.
            </Line>
          </Section>
        ))}
      </View>
    </CollapsibleHeader>
  );
}
