import { useState } from "react";
import { useTranslation } from "@/i18n/i18n";
import { HeldScreen } from "../HeldScreen";
import { useCloseGate } from "../useGateScreen";
import { MaintenanceIllustration } from "./MaintenanceIllustration";
import { endMaintenanceIfServed, useMaintenance, useMaintenanceFlag } from "./useMaintenance";

/** Shown until the backend is back. `MaintenanceInitializer` opens it. */
export function MaintenanceScreen() {
  const { t } = useTranslation("maintenance");
  const { refetch } = useMaintenance({ polling: false });
  const [isRefreshing, setIsRefreshing] = useState(false);
  useCloseGate(!useMaintenanceFlag());

  const refresh = async () => {
    setIsRefreshing(true);
    await Promise.all([refetch(), endMaintenanceIfServed()]);
    setIsRefreshing(false);
  };

  return (
    <HeldScreen
      title={t("title")}
      illustration={<MaintenanceIllustration width={280} />}
      text={t("subtitle")}
      action={t("button")}
      onAction={refresh}
      isBusy={isRefreshing}
    />
  );
}
