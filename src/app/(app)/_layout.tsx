import { CreatorPayoutReporter } from "@/features/admin/payouts/CreatorPayoutReporter";
import { DrawFinisher } from "@/features/luckydraw/create/DrawFinisher";
import { PayoutRecorder } from "@/features/ramp/payout/PayoutRecorder";
import { TransferPlanSheet } from "@/features/transfers/plan/sheet/TransferPlanSheet";
import { AppLayout } from "@/shell/AppLayout";
import { PaymentFollower } from "@/wallet/payments/PaymentFollower";

export default function Layout() {
  return (
    <AppLayout>
      <PaymentFollower />
      <PayoutRecorder />
      <DrawFinisher />
      <CreatorPayoutReporter />
      <TransferPlanSheet />
    </AppLayout>
  );
}
