import { router } from "expo-router";
import { useState, type ReactNode } from "react";
import { View } from "react-native";
import { logger } from "@/core/logger";
import { useUserAccount } from "@/core/userAccount";
import { systemAlert } from "@/device/systemAlert";
import { Button } from "@/ui/Button";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { IcBell } from "@/ui/icons/icBell";
import { ZorviLogo } from "@/ui/icons/ZorviLogo";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { RoundButton } from "@/ui/RoundButton";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { HighInterestIllustration, SmartSavingsIllustration } from "./ProductIllustrations";

const log = logger.child({ screen: "Accounts" });

/** A preview that no link leads to, which is why its texts are English only. */
export function AccountsScreen() {
  const { points } = useUserAccount();
  return (
    <SafeArea className="bg-background" header={<NavigationHeader type="back" />}>
      <View className="gap-4 px-4 pb-6 pt-2">
        <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-neutral-900">
          Accounts
        </ThemedText>
        <View className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 py-3 pl-4 pr-2">
          <View className="size-8 items-center justify-center rounded-md border border-neutral-300 bg-white">
            <ZorviLogo className="size-4" />
          </View>
          <ThemedText type="Body/MD/Regular" className="flex-1 text-neutral-900">
            Zorvi balance
          </ThemedText>
          <ThemedText type="Heading/SM/Semi-bold" className="text-neutral-900">
            {points?.totalPoint ?? "--"}
          </ThemedText>
          <RoundButton
            variant="ghost"
            aria-label="Account detail"
            hitSlop={6}
            onPress={() => router.push("/account/account-detail")}
            className="size-8"
          >
            <ChevronRight className="size-4 text-neutral-700" />
          </RoundButton>
        </View>
        <ThemedText role="heading" type="Heading/SM/Semi-bold" className="pt-2 text-neutral-900">
          Coming soon
        </ThemedText>
        <ProductCard
          type="high-interest"
          title="High interest account"
          picture={<HighInterestIllustration />}
        />
        <ProductCard
          type="smart-savings"
          title="Smart savings account"
          picture={<SmartSavingsIllustration />}
        />
      </View>
    </SafeArea>
  );
}

interface ProductCardProps {
  type: "high-interest" | "smart-savings";
  title: string;
  picture: ReactNode;
}

const promise = [
  "Earn up to 16% on your deposits.",
  "",
  "• No monthly fees",
  "• Instant transfers",
  "• 16% annual interest",
].join("\n");

function ProductCard({ type, title, picture }: ProductCardProps) {
  const [isOn, setOn] = useState(false);
  const colour = isOn ? "text-primary" : "text-neutral-900";

  function handleNotifyMe() {
    setOn(!isOn);
    systemAlert(
      "Notification",
      isOn
        ? "You will no longer receive notifications"
        : `You will be notified when ${title} is available`,
    );
    log.info("Notification toggle", { type, enabled: !isOn });
  }

  return (
    <View className="flex-row overflow-hidden rounded-2xl border border-dashed border-neutral-400">
      <View className="w-[107px] items-center justify-center bg-primary-100">{picture}</View>
      <View className="flex-1 items-start gap-2 px-4 pb-1 pt-4">
        <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
          {title}
        </ThemedText>
        <ThemedText type="Body/XSM/Regular" className="leading-4 text-neutral-600">
          {promise}
        </ThemedText>
        <Button variant="none" size="none" onPress={handleNotifyMe} className="min-h-11">
          <IcBell className={`size-4 ${colour}`} />
          <ThemedText type="Body/SM/Semi-bold" className={`shrink ${colour}`}>
            {isOn ? "You will be notified" : "Notify me"}
          </ThemedText>
        </Button>
      </View>
    </View>
  );
}
