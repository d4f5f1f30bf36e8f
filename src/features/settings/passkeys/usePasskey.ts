import { useRef, useState } from "react";
import { $api } from "@/core/api/client";
import { rawMessageOf } from "@/core/api/errors";
import { keyService } from "@/core/keys/keyService";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import { logger } from "@/core/logger";
import { systemAlert } from "@/device/systemAlert";
import {
  creationCancelled,
  defaultPasskeyName,
  passkeyService,
  passkeysOf,
} from "./passkeyService";

const log = logger.child({ hook: "usePasskey" });

function removePasskey(identityId: string): Promise<boolean> {
  log.info("Removing passkey", { identityId });
  async function remove() {
    const isRemoved = await passkeyService.removePasskey(identityId);
    if (!isRemoved) systemAlert("Error", "Failed to remove passkey");
    return isRemoved;
  }
  return new Promise((resolve) =>
    systemAlert(
      "Remove Passkey",
      "Are you sure you want to remove this passkey? You will need to add it again to use it for authentication.",
      [
        { text: "Cancel", style: "cancel", onPress: () => resolve(false) },
        { text: "Remove", style: "destructive", onPress: () => resolve(remove()) },
      ],
    ),
  );
}

export function usePasskey() {
  const turnkeyUserId = useKeyState().user?.id;
  const { data, refetch } = $api.useQuery("get", "/v1/auth/identities");
  const [isAdding, setAdding] = useState(false);
  const [isLoading, setLoading] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const isRunning = useRef(false);

  async function addPasskey(displayName: string): Promise<boolean> {
    if (isRunning.current) {
      log.warn("Passkey addition already in progress");
      return false;
    }
    if (!turnkeyUserId) {
      log.error("Turnkey client not initialized");
      return false;
    }
    isRunning.current = true;
    setAdding(true);
    setError(null);
    log.info("Starting passkey addition");
    try {
      const request = { turnkeyUserId, displayName, httpClient: keyService };
      const { success, message } = await passkeyService.addPasskey(request);
      if (success) {
        await refetch();
        systemAlert("Success", "Passkey has been added to your account");
      } else if (message !== creationCancelled) {
        setError(message || "Failed to add passkey");
        systemAlert(
          "Failed to Add Passkey",
          message || "An error occurred while adding the passkey. Please try again.",
        );
      }
      return success;
    } catch (failure) {
      setError(rawMessageOf(failure, "Unknown error occurred"));
      systemAlert("Error", "An unexpected error occurred. Please try again.");
      return false;
    } finally {
      isRunning.current = false;
      setAdding(false);
    }
  }

  async function refreshPasskeys() {
    setLoading(true);
    const result = await refetch();
    if (result.error) log.error("Failed to refresh passkeys", result.error);
    setLoading(false);
  }

  const passkeys = data === undefined ? undefined : passkeysOf(data);
  return { isAdding, isLoading, error, passkeys, addPasskey, removePasskey, refreshPasskeys };
}

/** The state and the action of the passkey row. */
export function usePasskeyManagement() {
  const { passkeys, isAdding, addPasskey } = usePasskey();
  const passkeyCount = passkeys?.length;
  const counted = `${passkeyCount} ${passkeyCount === 1 ? "passkey" : "passkeys"}`;

  async function handlePasskeyAction() {
    if (passkeyCount === 0) await addPasskey(defaultPasskeyName);
    else if (passkeyCount) {
      systemAlert("Passkey Management", `You have ${counted} configured.`, [
        { text: "Cancel", style: "cancel" },
      ]);
    }
  }

  let passkeyStatus = passkeyCount ? counted : "Add";
  if (passkeyCount === undefined) passkeyStatus = "--";
  const hasPasskey = passkeyCount === undefined ? undefined : passkeyCount > 0;
  return { hasPasskey, passkeyCount, passkeyStatus, isAdding, handlePasskeyAction };
}
