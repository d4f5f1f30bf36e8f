import { useState } from "react";
import { setMaintenanceFlag } from "@/core/api/maintenance";
import { useTranslation } from "@/i18n/i18n";
import { HeldScreen } from "../HeldScreen";
import { useCloseGate } from "../useGateScreen";
import { MaintenanceIllustration } from "./MaintenanceIllustration";
import { useMaintenance, useMaintenanceFlag } from "./useMaintenance";

/** Shown until the backend is back. `MaintenanceInitializer` opens it. */
export function MaintenanceScreen() {
  const { t } = useTranslation("maintenance");
  const { refetch, isLoading } = useMaintenance({ polling: false });
  const [isRefreshing, setIsRefreshing] = useState(false);
  const isFlagUp = useMaintenanceFlag();
  // After a page reload the flag is down until the first health check has answered.
  useCloseGate(!isFlagUp && !isLoading);

  const refresh = async () => {
    setIsRefreshing(true);
    try {
      const { data, isSuccess } = await refetch();
      if (isSuccess && data.status !== "unknown") setMaintenanceFlag(data.status === "maintenance");
    } finally {
      setIsRefreshing(false);
    }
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
