import { useRef } from "react";
import { ScrollView, View } from "react-native";
import { Button } from "@/ui/Button";
import { CopyButton } from "@/ui/CopyButton";
import { IcInfo } from "@/ui/icons/icInfo";
import { InlineTooltip, type InlineTooltipHandle } from "@/ui/InlineTooltip";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { Tooltip, TooltipContent, TooltipTrigger } from "@/ui/Tooltip";

const long =
  "A one-time fee charged when you first add this token to your wallet. It never comes again.";

const Info = () => <IcInfo className="size-4 text-neutral-600" />;

export default function Tooltips() {
  const handle = useRef<InlineTooltipHandle>(null);
  return (
    <ScrollView contentContainerClassName="gap-8 px-4 py-8">
      <View className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-4">
        <ThemedText className="flex-1">0x71C7…976F</ThemedText>
        <CopyButton text="0x71C7656EC7ab88b098defB751B7401B5f6d8976F" position="bottom" />
      </View>
      <View className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-4">
        <ThemedText className="flex-1">Emptied after 5 seconds</ThemedText>
        <CopyButton
          text="twelve words"
          clearAfterSeconds={5}
          successMessage="Copied for 5 seconds"
          className="bg-neutral-900"
        />
      </View>

      <View className="flex-row justify-between">
        {(["Left", "Middle", "Right"] as const).map((name, index) => (
          <Tooltip key={name}>
            <TooltipTrigger className="flex-row items-center gap-1">
              <ThemedText>{name}</ThemedText>
              <Info />
            </TooltipTrigger>
            <TooltipContent side={index === 1 ? "top" : "bottom"}>
              <Text>{index === 1 ? "All deposits together" : long}</Text>
            </TooltipContent>
          </Tooltip>
        ))}
      </View>
      <Tooltip className="self-start">
        <TooltipTrigger asChild>
          <Button size="sm" variant="secondary">
            <Text>Leaves the screen in use</Text>
          </Button>
        </TooltipTrigger>
        <TooltipContent closeOnPress={false} arrow={false} className="max-w-[200px]">
          <Text>{long}</Text>
        </TooltipContent>
      </Tooltip>

      <View className="z-20 flex-row justify-between">
        {["Fee", "Rate", "Total"].map((name) => (
          <View key={name} className="flex-row items-center gap-1">
            <ThemedText>{name}</ThemedText>
            <InlineTooltip trigger={<Info />}>
              <Text>{long}</Text>
            </InlineTooltip>
          </View>
        ))}
      </View>
      <View className="z-10 flex-row items-center justify-center gap-1">
        <ThemedText>Balance</ThemedText>
        <InlineTooltip ref={handle} side="top" trigger={<Info />}>
          <Text>$12.50 on Base</Text>
        </InlineTooltip>
      </View>
      <Button variant="outline" onPress={() => handle.current?.toggle()}>
        <Text>Toggle the balance from outside</Text>
      </Button>
    </ScrollView>
  );
}
