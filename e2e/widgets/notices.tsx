import { useState } from "react";
import { ScrollView, View } from "react-native";
import { Alert, AlertDescription, AlertTitle } from "@/ui/Alert";
import { Badge } from "@/ui/Badge";
import { Checkbox } from "@/ui/Checkbox";
import { HStack } from "@/ui/HStack";
import { IcInfo } from "@/ui/icons/icInfo";
import { Alert as AlertIcon } from "@/ui/icons/alert";
import { SpinnerCircle } from "@/ui/icons/spinnerCircle";
import { SpinnerTwoCircles } from "@/ui/icons/spinnerTwoCircles";
import { Star1 } from "@/ui/icons/star1";
import { Separator } from "@/ui/Separator";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";

function Choice({ label, disabled = false }: { label: string; disabled?: boolean }) {
  const [checked, setChecked] = useState(disabled);
  return (
    <HStack space={3} className="h-11 items-center">
      <Checkbox
        aria-label={label}
        checked={checked}
        onCheckedChange={setChecked}
        disabled={disabled}
      />
      <ThemedText type="Body/SM/Regular">{label}</ThemedText>
    </HStack>
  );
}

export default function Notices() {
  return (
    <ScrollView contentContainerClassName="gap-6 p-4">
      <View className="gap-3">
        <Alert icon={IcInfo}>
          <AlertTitle>What are points?</AlertTitle>
          <AlertDescription>
            You collect points with every task. They decide how often you take part in a draw.
          </AlertDescription>
        </Alert>
        <Alert icon={AlertIcon} variant="destructive">
          <AlertTitle>Your card is locked</AlertTitle>
          <AlertDescription>No money has moved. Unlock it in the card's settings.</AlertDescription>
        </Alert>
        <Alert
          icon={IcInfo}
          className="rounded-2xl border border-blue-500 bg-blue-50"
          iconClassName="text-blue-500"
        >
          <AlertTitle>积分是什么？</AlertTitle>
          <AlertDescription>完成任务即可获得积分，积分越多，参与抽奖的机会越多。</AlertDescription>
        </Alert>
        <Alert icon={IcInfo}>
          <AlertDescription>A notice without a title, in one line.</AlertDescription>
        </Alert>
      </View>

      <HStack space={2} className="h-8 items-center">
        <Badge>
          <ThemedText type="Body/XSM/Semi-bold" className="text-white">
            New
          </ThemedText>
        </Badge>
        <Badge className="bg-success-100">
          <Star1 className="size-3 text-success-700" />
          <ThemedText type="Body/XSM/Semi-bold" className="text-success-700">
            已完成
          </ThemedText>
        </Badge>
        <Separator orientation="vertical" />
        <ThemedText type="Body/SM/Regular">beside a rule</ThemedText>
      </HStack>
      <Separator />

      <View>
        <Choice label="I have written down my recovery phrase" />
        <Choice label="Always on" disabled />
      </View>

      <HStack space={6} className="items-center">
        <Spinner size={16} />
        <Spinner />
        <Spinner size={32} iconComponent={SpinnerTwoCircles} duration={2000} />
        <Spinner size={64} iconComponent={SpinnerCircle} easing="ease-in-out" />
      </HStack>
    </ScrollView>
  );
}
