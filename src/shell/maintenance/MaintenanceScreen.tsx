import { useState } from "react";
import { COMMON_EVENTS, emitter } from "@/core/events";
import { useTranslation } from "@/i18n/i18n";
import { HeldScreen } from "../HeldScreen";
import { MaintenanceIllustration } from "./MaintenanceIllustration";
import { useMaintenance } from "./useMaintenance";

/** Shown until the backend is back. `MaintenanceInitializer` opens and closes it. */
export function MaintenanceScreen() {
  const { t } = useTranslation("maintenance");
  const { refetch } = useMaintenance({ polling: false });
  const [isRefreshing, setIsRefreshing] = useState(false);

  const refresh = async () => {
    setIsRefreshing(true);
    try {
      const { data } = await refetch();
      if (!data || data.status === "unknown") return;
      const isMaintenance = data.status === "maintenance";
      globalThis.__ZORVI_MAINTENANCE__ = isMaintenance;
      emitter.emit(
        isMaintenance ? COMMON_EVENTS.MaintenanceDetected : COMMON_EVENTS.MaintenanceCleared,
      );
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
