import { lazy, Suspense } from "react";
import { PayoutRecorder } from "@/features/ramp/payout/PayoutRecorder";
import { TransferPlanSheet } from "@/features/transfers/plan/sheet/TransferPlanSheet";
import { AppLayout } from "@/shell/AppLayout";
import { PaymentFollower } from "@/wallet/payments/PaymentFollower";

// These two rarely have anything to do, so the first screen doesn't wait for their code.
const DrawFinisher = lazy(async () => ({
  default: (await import("@/features/luckydraw/create/DrawFinisher")).DrawFinisher,
}));
const CreatorPayoutReporter = lazy(async () => ({
  default: (await import("@/features/admin/payouts/CreatorPayoutReporter")).CreatorPayoutReporter,
}));

export default function Layout() {
  return (
    <AppLayout>
      <PaymentFollower />
      <PayoutRecorder />
      <Suspense>
        <DrawFinisher />
        <CreatorPayoutReporter />
      </Suspense>
      <TransferPlanSheet />
    </AppLayout>
  );
}
