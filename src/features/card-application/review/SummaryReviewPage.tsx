import { router } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { routes, steps } from "@/features/card/applicationRecord/steps";
import { MainButton } from "@/features/card/widgets/MainButton";
import { GoBackButton } from "@/ui/GoBackButton";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { Tick } from "@/ui/Tick";
import { toast } from "@/ui/toast/toast";
import { TextButton } from "../flow/CloseButton";
import { StepPage } from "../flow/StepPage";
import { useFinish } from "./useFinish";

const cards = [
  ["Personal Details", steps.personal, ["Name", "Date of Birth", "Mobile Number"]],
  ["Address", steps.address, ["Address", "City", "Region", "Postal Code", "Country"]],
  [
    "Occupation & Card Use",
    steps.occupation,
    ["Occupation", "Annual Salary", "Card Purpose", "Monthly Spend"],
  ],
  ["Identity Verification", steps.identity, ["Issuing Country", "ID Type", "ID Number"]],
  ["Documents", steps.document, ["ID Document", "Selfie"]],
] as const;

const Accent = ({ children }: { children: string }) => (
  <ThemedText type="Body/SM/Semi-bold" className="text-primary-700">
    {children}
  </ThemedText>
);

/** A second form of the review. Nothing links to it, and it has no source for its values. */
export function SummaryReviewPage() {
  const [hasAgreed, setAgreed] = useState(false);
  const toggle = () => setAgreed(!hasAgreed);
  const { finish, isSubmitting } = useFinish(() =>
    toast.success("Application submitted successfully!"),
  );
  return (
    <StepPage
      progress={{ current: 1, total: routes.length }}
      back={<GoBackButton />}
      title="Review Your Application"
      description="Please review all information before submitting your application."
      action={
        <MainButton
          label="Submit Application"
          disabled={!hasAgreed}
          loading={isSubmitting}
          onPress={finish}
        />
      }
    >
      {cards.map(([title, route, rows]) => (
        <View key={title} className="gap-2 rounded-2xl bg-neutral-100 px-4 pb-4">
          <View className="flex-row items-center">
            <ThemedText role="heading" type="Heading/XSM/Semi-bold">
              {title}
            </ThemedText>
            <TextButton label="Edit" onPress={() => router.push(route)} />
          </View>
          {rows.map((row) => (
            <View key={row} className="flex-row justify-between">
              <ThemedText type="Body/SM/Regular" className="text-neutral-700">
                {row}
              </ThemedText>
              <ThemedText type="Body/SM/Regular">
                {title === "Documents" ? "Not uploaded" : "Not provided"}
              </ThemedText>
            </View>
          ))}
        </View>
      ))}
      <View className="flex-row items-center gap-3">
        <Tick
          label="I agree to the Terms and Conditions and Privacy Policy"
          checked={hasAgreed}
          onToggle={toggle}
        />
        <Pressable aria-hidden tabIndex={-1} onPress={toggle} className="flex-1">
          <ThemedText type="Body/SM/Regular" className="leading-5">
            I agree to the <Accent>Terms and Conditions</Accent> and <Accent>Privacy Policy</Accent>
          </ThemedText>
        </Pressable>
      </View>
    </StepPage>
  );
}
