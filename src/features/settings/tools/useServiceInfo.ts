import { useEffect, useState } from "react";
import { fetchClient } from "@/core/api/client";
import { logger } from "@/core/logger";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /api/config/service-info": { data: Record<string, unknown> };
  }
}

const log = logger.child({ screen: "DeveloperSettings" });

/** What the backend tells about itself. It is not cached, so that each visit shows the current deployment. */
export function useServiceInfo() {
  const [info, setInfo] = useState<object | null>();
  useEffect(() => {
    fetchClient.GET("/api/config/service-info").then(
      ({ data, error }) => {
        if (error) log.error("Failed to fetch service info", error);
        else setInfo(data?.data);
      },
      (error: unknown) => log.error("Error fetching service info", error),
    );
  }, []);
  return info;
}
