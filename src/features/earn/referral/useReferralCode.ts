import { useQueryClient } from "@tanstack/react-query";
import { useAtom } from "jotai";
import { useCallback, useEffect, useRef, useState } from "react";
import { $api, fetchClient } from "@/core/api/client";
import { isAnswer } from "@/core/api/errors";
import { unwrap } from "@/core/api/unwrap";
import { logger } from "@/core/logger";
import { referralCodeAtom } from "@/core/preferences";
import { useRawRouteParams } from "@/ui/useRouteParams";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/invitations/codes/{code}": { data: { isActive?: boolean } };
  }
}

const log = logger.child({ hook: "useReferralCode" });
const minCodeLength = 6;

function codeQuery(code: string) {
  const options = { params: { path: { code } } };
  return {
    queryKey: $api.queryKey("get", "/v1/invitations/codes/{code}", options),
    queryFn: async () =>
      unwrap(await fetchClient.GET("/v1/invitations/codes/{code}", options)) ?? null,
    staleTime: 0,
    retry: false,
  };
}

/** The first parameter that is not empty decides. If it is repeated, there is no code. */
function codeInParams(params: Partial<Record<string, unknown>> = {}) {
  const code = params["ref"] || params["referral"] || params["invite"];
  return typeof code === "string" ? code : undefined;
}

/** The referral code of the link that brought the user in. It also takes one from the route. */
export function useReferralCode() {
  const client = useQueryClient();
  const [referralCode, storeCode] = useAtom(referralCodeAtom);
  const [isValid, setIsValid] = useState<boolean>();
  const [isFetching, setIsFetching] = useState(false);
  const hasChecked = useRef(false);

  const setReferralCode = useCallback(
    (code: string) => {
      void storeCode(code);
      log.info("Saved referral code:", { code });
    },
    [storeCode],
  );

  const clearReferralCode = useCallback(() => {
    void storeCode(undefined);
    setIsValid(undefined);
    log.info("Cleared referral code");
  }, [storeCode]);

  const validateReferralCode = useCallback(
    async (code: string) => {
      if (code.length < minCodeLength) return false;
      setIsFetching(true);
      let isActive: boolean | undefined;
      try {
        isActive = (await client.fetchQuery(codeQuery(code)))?.data?.isActive ?? false;
      } catch (error) {
        log.warn("Failed to validate referral code:", error);
        // A lost connection says nothing about the code.
        if (isAnswer(error)) isActive = false;
      }
      setIsValid(isActive);
      setIsFetching(false);
      return isActive ?? false;
    },
    [client],
  );

  const routeCode = codeInParams(useRawRouteParams());
  useEffect(() => {
    if (!routeCode) return;
    log.info("Found referral code in URL params:", { code: routeCode });
    setReferralCode(routeCode);
  }, [routeCode, setReferralCode]);

  useEffect(() => {
    if (!referralCode || hasChecked.current || isFetching) return;
    hasChecked.current = true;
    void validateReferralCode(referralCode);
  }, [referralCode, isFetching, validateReferralCode]);

  return {
    referralCode,
    hasReferralCode: Boolean(referralCode),
    setReferralCode,
    clearReferralCode,
    validateReferralCode,
    isValid,
    isFetching,
    resetIsValid: () => setIsValid(undefined),
  };
}
