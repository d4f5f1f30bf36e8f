import { rawMessageOf } from "@/core/api/errors";
import { sendOnce } from "@/core/api/sendOnce";
import { useMutation } from "@/core/useMutation";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import { cardOperationKeys } from "../data/queries";
import { cardOperationService } from "../data/service";
import { formattedPin, parseFormattedPin } from "./pinBlock";
import { decryptCardData, encryptCardData } from "./sessionCrypto";
import { useEncryptedRead, type EncryptedRead } from "./useEncryptedRead";
import { isAlive, KEY_REQUIRED, log, useSecureSession } from "./useSecureSession";

const secretsRead: EncryptedRead<"encryptedPan" | "encryptedCvc"> = {
  subject: "secrets",
  fields: ["encryptedPan", "encryptedCvc"],
  queryKey: cardOperationKeys.secrets,
  request: cardOperationService.getCardSecrets,
  fetchFailedToast: "Failed to initialize and fetch secrets",
  decryptFailedToast: "Failed to decrypt card information",
};

const pinRead: EncryptedRead<"encryptedPin"> = {
  subject: "PIN",
  fields: ["encryptedPin"],
  queryKey: cardOperationKeys.pin,
  request: cardOperationService.getCardPin,
  fetchFailedToast: "Warning:",
  decryptFailedToast: "Failed to decrypt PIN",
};

export function useCardSecretsSecure(publicKey: string) {
  const { values, fetch, ...state } = useEncryptedRead(secretsRead, publicKey);
  const { encryptedPan: cardNumber, encryptedCvc: cvc } = values;
  return { ...state, cardNumber, cvc, hasData: !!cardNumber && !!cvc, fetchSecrets: fetch };
}

export function useCardPinSecure(publicKey: string) {
  const { values, fetch, ...state } = useEncryptedRead(pinRead, publicKey);
  const pin = values.encryptedPin && parseFormattedPin(values.encryptedPin);
  return { ...state, pin, hasPin: !!pin, fetchPin: fetch };
}

export function useUpdateCardPinSecure(publicKey: string) {
  const { session, generateSession } = useSecureSession();

  function openSession() {
    if (isAlive(session)) return session;
    log.info("Generating session for PIN update");
    return generateSession(publicKey);
  }

  const { mutateAsync, isPending, error } = useMutation({
    async mutationFn({ newPin }: { newPin: string }) {
      if (!/^\d{4,12}$/.test(newPin)) throw new Error("PIN must be 4-12 digits");
      if (!publicKey) throw new Error(KEY_REQUIRED);
      const { sessionId, secretKey } = await openSession();
      log.info("Updating card PIN");
      const { base64Iv, base64Secret } = await encryptCardData(formattedPin(newPin), secretKey);
      const sealedPin = { iv: base64Iv, data: base64Secret };
      return sendOnce({
        send: () => cardOperationService.updateCardPin(sessionId, sealedPin).then(() => true),
        async check() {
          const { data, iv } = (await cardOperationService.getCardPin(sessionId)).encryptedPin;
          const block = await decryptCardData(data, iv, secretKey);
          return parseFormattedPin(block) === newPin || null;
        },
      });
    },
    retry: false,
    // A mutation keeps its variables, here the PIN, which must not outlive the screen.
    gcTime: 0,
    onSuccess() {
      log.info("PIN updated successfully");
      toast.success("PIN updated successfully");
    },
    onError(failure) {
      log.error("Failed to update PIN", rawMessageOf(failure, ""));
      toastFailure(failure, "Failed to update PIN");
    },
  });
  return { updatePin: mutateAsync, isUpdating: isPending, error };
}

/** The three side by side. They share no session, so the end of one never disturbs another. */
export function useSecureCardOperations(publicKey: string) {
  const secrets = useCardSecretsSecure(publicKey);
  const pin = useCardPinSecure(publicKey);
  const update = useUpdateCardPinSecure(publicKey);
  return {
    cardNumber: secrets.cardNumber,
    cvc: secrets.cvc,
    pin: pin.pin,
    isLoadingSecrets: secrets.isLoading,
    isLoadingPin: pin.isLoading,
    isUpdatingPin: update.isUpdating,
    fetchSecrets: secrets.fetchSecrets,
    fetchPin: pin.fetchPin,
    updatePin: update.updatePin,
    secretsError: secrets.error,
    pinError: pin.error,
    updatePinError: update.error,
  };
}
