import { isDepositAddress } from "@/features/ramp/sale/depositAddresses";
import { SaleReporter } from "@/features/ramp/sale/SaleReporter";
import { TransferPlanSheet } from "@/features/transfers/plan/sheet/TransferPlanSheet";
import { AppLayout } from "@/shell/AppLayout";
import { loadLater } from "@/ui/loadLater";
import { refuseUsedUp } from "@/wallet/payees";
import { PaymentFollower } from "@/wallet/payments/PaymentFollower";

refuseUsedUp(isDepositAddress);

// These two rarely have anything to do, so the first screen doesn't wait for their code.
const DrawFinisher = loadLater(
  async () => (await import("@/features/luckydraw/create/DrawFinisher")).DrawFinisher,
);
const CreatorPayoutReporter = loadLater(
  async () =>
    (await import("@/features/admin/payouts/CreatorPayoutReporter")).CreatorPayoutReporter,
);

export default function Layout() {
  return (
    <AppLayout>
      <PaymentFollower />
      <SaleReporter />
      <DrawFinisher />
      <CreatorPayoutReporter />
      <TransferPlanSheet />
    </AppLayout>
  );
}
