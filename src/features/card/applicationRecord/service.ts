import { fetchClient } from "@/core/api/client";
import { isNotFound, unwrap, unwrapData } from "@/core/api/unwrap";
import { logger } from "@/core/logger";
import { appendFile } from "@/device/formFile";
import { withScreenOn } from "@/device/upload";
import type { CardApplication, CardApplicationUpdate, CardDocumentUpload } from "./model";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /vevozavo/users": { data: CardApplication };
    "PATCH /vevozavo/users": { body: CardApplicationUpdate; data: CardApplication };
    "PUT /vevozavo/users/upload_document": { body: FormData };
    "GET /vevozavo/kyc/allowed-countries": { data: { countries?: string[] } };
    "GET /vevozavo/kyc/not-allowed-countries": { data: { countries?: string[] } };
  }
}

const log = logger.child({ service: "CardApplicationService" });

async function getCountries(list: "allowed" | "not-allowed") {
  try {
    return unwrap(await fetchClient.GET(`/vevozavo/kyc/${list}-countries`))?.data?.countries ?? [];
  } catch (error) {
    log.error(`Failed to get ${list} countries`, error);
    throw error;
  }
}

export const cardApplicationService = {
  getAllowedCountries: async () => ({ countries: [...(await getCountries("allowed")), "OTHER"] }),

  getNotAllowedCountries: async () => ({ countries: await getCountries("not-allowed") }),

  /** Null while the user has not started to apply. */
  getUserApplication: async (): Promise<CardApplication | null> => {
    const result = await fetchClient.GET("/vevozavo/users");
    if (!isNotFound(result)) return unwrapData(result, "No data returned from get user");
    log.debug("User application not found (404) - user has not started application");
    return null;
  },

  updateUserApplication: async (body: CardApplicationUpdate) =>
    unwrapData(
      await fetchClient.PATCH("/vevozavo/users", { body }),
      "No data returned from update user",
    ),

  uploadDocument: async (upload: CardDocumentUpload) => {
    try {
      const body = new FormData();
      const { uri, name, fileType, signal } = upload;
      await appendFile(body, "document", { uri, name, type: fileType });
      for (const field of ["name", "type", "side", "country", "countryCode"] as const) {
        const value = upload[field];
        if (value) body.append(field, value);
      }
      const reply = await withScreenOn(() =>
        fetchClient.PUT("/vevozavo/users/upload_document", { body, ...(signal && { signal }) }),
      );
      return unwrap(reply)?.data;
    } catch (error) {
      log.error("Failed to upload document", error);
      throw error;
    }
  },
};
