import { useState } from "react";
import { ScrollView, View } from "react-native";
import { queryClient } from "@/core/queryClient";
import { TransferPlanBannerItem } from "@/features/transfers/plan/banner/TransferPlanBannerItem";
import type {
  PendingTransferInfo,
  TransferPlan,
  TransferPlanContext,
  TransferPlanStatus,
  TransferPlanStepStatus,
} from "@/features/transfers/plan/model";
import { transferPlanKeys } from "@/features/transfers/plan/queries";
import { TransferPlanSheet } from "@/features/transfers/plan/sheet/TransferPlanSheet";
import { resumePlan, startTransfer } from "@/features/transfers/plan/sheet/useTransferPlan";
import { i18n, languages } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

const withdraw = (label: string): TransferPlanContext => ({ type: "withdraw", params: { label } });

const move: PendingTransferInfo = {
  sourceChain: "SOLANA_DEVNET",
  destChain: "BASE_SEPOLIA",
  amount: "20002001",
  amountDisplay: "20",
  fee: "0.002001",
  recipient: "0x1111111111111111111111111111111111111111",
  transferType: "fast",
  context: withdraw("For 30 USD withdraw"),
};
const toSolana: PendingTransferInfo = {
  ...move,
  sourceChain: "BASE_SEPOLIA",
  destChain: "SOLANA_DEVNET",
};

type Steps = [TransferPlanStepStatus, TransferPlanStepStatus, TransferPlanStepStatus];

const plans: Record<string, [TransferPlanStatus, Steps, TransferPlanContext?]> = {
  Starting: ["PENDING", ["PENDING", "PENDING", "PENDING"]],
  Burning: ["IN_PROGRESS", ["SUBMITTED", "PENDING", "PENDING"]],
  Arriving: ["IN_PROGRESS", ["CONFIRMED", "PENDING", "PENDING"]],
  Claiming: ["IN_PROGRESS", ["CONFIRMED", "READY", "SUBMITTED"]],
  Completed: ["COMPLETED", ["CONFIRMED", "READY", "CONFIRMED"]],
  "Completed for a purchase": [
    "COMPLETED",
    ["CONFIRMED", "READY", "CONFIRMED"],
    { type: "swap", params: {} },
  ],
  "Burn failed": ["FAILED", ["FAILED", "PENDING", "PENDING"]],
  "Claim failed": ["FAILED", ["CONFIRMED", "READY", "FAILED"]],
  Expired: ["EXPIRED", ["PENDING", "PENDING", "PENDING"]],
  "Expired while burning": ["EXPIRED", ["SUBMITTED", "PENDING", "PENDING"]],
  "Expired before the claim": ["EXPIRED", ["CONFIRMED", "READY", "PENDING"]],
};

function show(name: string) {
  const [status, steps, context] = plans[name]!;
  const { sourceChain, destChain, amount, contextLabel: _label, ...metadata } = toSolana;
  const stepTypes = ["CCTP_BURN", "CCTP_ATTESTATION", "CCTP_CLAIM"] as const;
  const plan: TransferPlan = {
    planId: name,
    type: "SIMPLE_CCTP",
    status,
    sourceChain,
    destChain,
    amount,
    metadata: { ...metadata, amount, context },
    steps: steps.map((state, index) => ({
      stepId: String(index),
      stepType: stepTypes[index]!,
      status: state,
    })),
  };
  queryClient.setQueryData(transferPlanKeys.detail(name), plan);
  resumePlan(name);
}

const head = [...transferPlanKeys.lists(), "head"];

const cases: Record<string, () => void> = {
  "To confirm": () => startTransfer(move),
  "To confirm, standard": () => startTransfer({ ...move, transferType: "standard" }),
  "To confirm, to Solana": () => startTransfer({ ...toSolana, amountDisplay: "0.99" }),
  "To confirm, another under way": () => {
    queryClient.setQueryData(head, { planId: "other", status: "PENDING", steps: [] });
    startTransfer(move);
  },
  ...Object.fromEntries(Object.keys(plans).map((name) => [name, () => show(name)])),
};

export default function TransferPlans() {
  const [language, setLanguage] = useState(i18n.language);
  return (
    <>
      <ScrollView className="bg-neutral-100" contentContainerClassName="gap-3 p-4">
        <TransferPlanBannerItem status="in_progress" text="Moving to Solana" onPress={() => {}} />
        <TransferPlanBannerItem status="failed" text="Move money failed" onPress={() => {}} />
        <TransferPlanBannerItem
          status="success"
          text="Move money successfully, and a text that is much too long for its line"
          onPress={() => {}}
        />
        <View className="flex-row gap-3">
          {languages.map((name) => (
            <Button
              key={name}
              size="sm"
              variant={name === language ? "default" : "secondary"}
              onPress={() => void i18n.changeLanguage(name).then(() => setLanguage(name))}
            >
              <Text>{name}</Text>
            </Button>
          ))}
        </View>
        {Object.entries(cases).map(([name, open]) => (
          <Button key={name} variant="outline" onPress={open}>
            <Text>{name}</Text>
          </Button>
        ))}
      </ScrollView>
      <TransferPlanSheet />
    </>
  );
}
