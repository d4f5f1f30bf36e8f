import { useState, type ReactNode } from "react";
import { View } from "react-native";
import { Button, type ButtonProps } from "@/ui/Button";
import { GoBackButton } from "@/ui/GoBackButton";
import { HorizontalTabs } from "@/ui/HorizontalTabs";
import { HStack } from "@/ui/HStack";
import { ArrowRight } from "@/ui/icons/arrowRight";
import { IcPlus } from "@/ui/icons/icPlus";
import { IcSend } from "@/ui/icons/icSend";
import { LoaderButton } from "@/ui/LoaderButton";
import { MoreButton } from "@/ui/MoreButton";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { VStack } from "@/ui/VStack";

const variants = [
  "default",
  "destructive",
  "outline",
  "secondary",
  "ghost",
  "link",
  "none",
] satisfies ButtonProps["variant"][];
const sizes = ["lg", "default", "sm", "xsm", "icon", "none"] satisfies ButtonProps["size"][];
const tabs = ["All", "Sent", "Received", "Added", "提现", "Card payments"].map((label) => ({
  id: label,
  label,
  value: label,
}));

function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <VStack space={3} className="px-4">
      <ThemedText type="Heading/SM/Semi-bold" role="heading">
        {title}
      </ThemedText>
      {children}
    </VStack>
  );
}

export default function Buttons() {
  const [presses, setPresses] = useState(0);
  const [tab, setTab] = useState("All");
  const [sending, setSending] = useState(false);
  const press = () => setPresses(presses + 1);
  return (
    <SafeArea>
      <VStack space={6} className="py-4">
        <HStack className="items-center justify-between px-4">
          <GoBackButton />
          <ThemedText type="Body/MD/Semi-bold">Pressed {presses} times</ThemedText>
          <MoreButton onPress={press} />
        </HStack>
        <HStack space={4} className="bg-neutral-100 p-4">
          <GoBackButton disabled />
          <MoreButton disabled />
          <GoBackButton onPress={press} iconClassName="text-primary" />
        </HStack>
        <HorizontalTabs tabs={tabs} activeTab={tab} onTabPress={setTab} />

        <Group title="Variants">
          {variants.map((variant) => (
            <HStack key={variant} space={3}>
              {[false, true].map((disabled) => (
                <Button
                  key={String(disabled)}
                  variant={variant}
                  disabled={disabled}
                  className="flex-1"
                  onPress={press}
                >
                  <IcSend className="size-5" />
                  <Text className="capitalize">{variant}</Text>
                </Button>
              ))}
            </HStack>
          ))}
        </Group>

        <Group title="Sizes">
          <HStack space={3} className="flex-wrap items-center">
            {sizes.map((size) => (
              <Button key={size} size={size} onPress={press}>
                <Text>{size}</Text>
              </Button>
            ))}
            <Button size="icon" className="w-8 px-0" aria-label="Add" onPress={press}>
              <IcPlus className="size-5" />
            </Button>
          </HStack>
        </Group>

        <Group title="Long texts">
          <Button onPress={press}>
            <Text numberOfLines={1} className="shrink">
              Send 1,234,567.89 US dollars to a friend with a long name
            </Text>
            <ArrowRight className="size-5" />
          </Button>
          <Button className="bg-neutral-900" onPress={press}>
            <Text>确认转账 1,000 美元</Text>
          </Button>
          <Button className="bg-neutral-900" disabled onPress={press}>
            <Text>確認轉帳 1,000 美元</Text>
          </Button>
          <View className="flex-row">
            <Button className="flex-col gap-8" onPress={press}>
              <Text>Stays</Text>
              <Text>in a row</Text>
            </Button>
          </View>
        </Group>

        <Group title="Loading">
          <LoaderButton loading={sending} onPress={() => setSending(true)}>
            <Text>Send</Text>
          </LoaderButton>
          <LoaderButton loading showChildrenOnLoading onPress={press}>
            <Text>Sending</Text>
          </LoaderButton>
          <Button variant="link" onPress={() => setSending(false)}>
            <Text>Stop sending</Text>
          </Button>
        </Group>
      </VStack>
    </SafeArea>
  );
}
