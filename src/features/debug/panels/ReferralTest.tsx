import { systemAlert } from "@/device/systemAlert";
import { useReferralCode } from "@/features/earn/referral/useReferralCode";
import { Action, Line, Note, Section } from "../widgets";

export function ReferralTest() {
  const { referralCode, hasReferralCode, clearReferralCode } = useReferralCode();
  function clear() {
    clearReferralCode();
    systemAlert("Success", "Referral code has been cleared");
  }
  return (
    <Section title="Referral Code Test">
      <Line>Current Stored Code:</Line>
      <Note lines={[referralCode || "None"]} />
      <Action
        label="Clear Code"
        variant="destructive"
        disabled={!hasReferralCode}
        onPress={clear}
      />
    </Section>
  );
}
