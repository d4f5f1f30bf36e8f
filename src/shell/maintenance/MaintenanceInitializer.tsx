import { useQueryClient, type Query } from "@tanstack/react-query";
import { usePathname, useRouter } from "expo-router";
import { useEffect, useRef } from "react";
import { COMMON_EVENTS, emitter } from "@/core/events";
import { maintenanceQueryKey, useMaintenance, type HealthStatus } from "./useMaintenance";

const isOther = ({ queryKey }: Pick<Query, "queryKey">) => queryKey[0] !== maintenanceQueryKey[0];

/** Covers the app while the backend is being worked on, and uncovers it as soon as that is over. */
export function MaintenanceInitializer() {
  const client = useQueryClient();
  const router = useRouter();
  const path = usePathname();
  useMaintenance();

  const latest = useRef({ router, path });
  latest.current = { router, path };

  useEffect(() => {
    let covered = false;
    const setStatus = (status: HealthStatus["status"]) =>
      client.setQueryData<HealthStatus>(maintenanceQueryKey, { status });

    const cover = () => {
      setStatus("maintenance");
      void client.cancelQueries({ predicate: isOther });
      if (covered) return;
      covered = true;
      latest.current.router.push("/(modals)/maintenance");
    };

    const uncover = () => {
      setStatus("ok");
      // What the screens were waiting for has been cancelled, and nothing else would ask for it again.
      void client.refetchQueries({ predicate: isOther, type: "active", stale: true });
      if (!covered) return;
      covered = false;
      const { router, path } = latest.current;
      if (!path.includes("maintenance")) return;
      if (router.canGoBack()) router.back();
      else router.replace("/(app)/(tabs)/home");
    };

    emitter.on(COMMON_EVENTS.MaintenanceDetected, cover);
    emitter.on(COMMON_EVENTS.MaintenanceCleared, uncover);
    return () => {
      emitter.off(COMMON_EVENTS.MaintenanceDetected, cover);
      emitter.off(COMMON_EVENTS.MaintenanceCleared, uncover);
    };
  }, [client]);

  return null;
}
