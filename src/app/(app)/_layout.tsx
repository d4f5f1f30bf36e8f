import { TransferPlanSheet } from "@/features/transfers/plan/sheet/TransferPlanSheet";
import { AppLayout } from "@/shell/AppLayout";

export default function Layout() {
  return (
    <AppLayout>
      <TransferPlanSheet />
    </AppLayout>
  );
}
