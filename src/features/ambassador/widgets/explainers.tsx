import { type ReactNode } from "react";
import { View } from "react-native";
import { handleOpenInBrowser } from "@/core/browser";
import { APP_SITE_URL } from "@/core/constants";
import { Button } from "@/ui/Button";
import { type BottomSheetOptions } from "@/ui/modal/modalStack";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

/* The parts of the sheets that explain how something works. */

export const explainerOptions: BottomSheetOptions = {
  snapPoints: ["90%"],
  initialSnapIndex: 0,
  enablePanDownToClose: true,
  enableDynamicSizing: true,
  showHandle: false,
};

interface ExplainerProps {
  illustration: ReactNode;
  title: string;
  children: ReactNode;
}

export function Explainer({ illustration, title, children }: ExplainerProps) {
  return (
    <View className="gap-4 pb-4">
      <View className="items-center gap-4">
        {illustration}
        <ThemedText
          role="heading"
          type="Heading/SM/Semi-bold"
          className="text-center text-neutral-900"
        >
          {title}
        </ThemedText>
      </View>
      {children}
    </View>
  );
}

export const Paragraph = ({ children }: { children: ReactNode }) => (
  <ThemedText type="Body/SM/Regular" className="shrink leading-5 text-neutral-700">
    {children}
  </ThemedText>
);

export const Strong = ({ children }: { children: ReactNode }) => (
  <ThemedText type="Body/SM/Semi-bold" className="leading-5 text-neutral-900">
    {children}
  </ThemedText>
);

export const BulletItem = ({ children }: { children: ReactNode }) => (
  <View className="flex-row">
    <ThemedText
      aria-hidden
      type="Body/SM/Regular"
      className="w-4 shrink-0 leading-5 text-neutral-700"
    >
      {"• "}
    </ThemedText>
    <Paragraph>{children}</Paragraph>
  </View>
);

export const BulletList = ({ texts }: { texts: string[] }) => (
  <View className="gap-2">
    {texts.map((text) => (
      <BulletItem key={text}>{text}</BulletItem>
    ))}
  </View>
);

interface DrawRulesProps {
  rules: string[];
  waysHeading: string;
  ways: string[];
  disclaimer: string;
  linkLabel: string;
}

export function DrawRules({ rules, waysHeading, ways, disclaimer, linkLabel }: DrawRulesProps) {
  return (
    <>
      <BulletList texts={rules} />
      <Paragraph>{waysHeading}</Paragraph>
      <BulletList texts={ways} />
      <Strong>{disclaimer}</Strong>
      <Button
        variant="link"
        onPress={() => void handleOpenInBrowser(`${APP_SITE_URL}/daverizuz-terms`)}
      >
        <Text>👉🏽 {linkLabel}</Text>
      </Button>
    </>
  );
}
