import {
  createContext,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
  type ReactNode,
} from "react";
import { rawMessageOf } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { tokenManager } from "@/core/session/tokenManager";
import { clearBadgeInFront } from "@/device/notifications";
import { i18n } from "@/i18n/i18n";
import { registerPushDevice, silencePushDevice, unregisterPushDevice } from "./device";

interface PushNotification {
  /** Registers this device for push messages and returns its token. Never rejects. */
  register: () => Promise<string | undefined>;
  /** Unregisters this device for the signed-in user. Never rejects. */
  unregister: () => Promise<void>;
  registering: boolean;
  error: string | undefined;
  isRegistered: boolean;
}

const log = logger.child({ provider: "PushNotification" });
const PushContext = createContext<PushNotification | undefined>(undefined);

export function usePushNotification(): PushNotification {
  const push = useContext(PushContext);
  if (!push) throw new Error("usePushNotification must be used within PushNotificationProvider");
  return push;
}

export function PushNotificationProvider({ children }: { children: ReactNode }) {
  const token = useRef<string>(undefined);
  const latest = useRef<ReturnType<typeof registerPushDevice>>(undefined);
  const [registering, setRegistering] = useState(false);
  const [error, setError] = useState<string>();
  const [isRegistered, setIsRegistered] = useState(false);

  const register = useCallback(async () => {
    setRegistering(true);
    setError(undefined);
    try {
      latest.current = registerPushDevice();
      const device = await latest.current;
      token.current = device?.expoToken;
      setIsRegistered(device !== undefined);
      log.info(device ? "Push device registered" : "Notifications are not permitted");
      return device?.expoToken;
    } catch (failure) {
      setError(rawMessageOf(failure, "Failed to register push device"));
      log.error("Failed to register push device", failure);
      return undefined;
    } finally {
      setRegistering(false);
    }
  }, []);

  const unregister = useCallback(async () => {
    // A registration in flight must finish first, or it would survive the sign-out.
    await latest.current?.catch(() => {});
    if (!token.current) return;
    try {
      await unregisterPushDevice(token.current);
      token.current = undefined;
      setIsRegistered(false);
      log.info("Push device unregistered");
    } catch (failure) {
      log.error("Failed to unregister push device", failure);
    }
  }, []);

  useEffect(clearBadgeInFront, []);
  // A session can expire, the app may have been closed during a sign-out, and messages may come during one.
  useEffect(
    () =>
      tokenManager.addListener((credentials) => {
        if (credentials) return;
        token.current = undefined;
        setIsRegistered(false);
        silencePushDevice().catch(() => {});
      }),
    [],
  );

  // The backend sends messages in the language of the registration, so a change registers again.
  useEffect(() => {
    const renew = (language: string) => {
      if (!token.current) return;
      log.info("Language changed: registering the push device again", { language });
      void register();
    };
    i18n.on("languageChanged", renew);
    return () => i18n.off("languageChanged", renew);
  }, [register]);

  const push = useMemo(
    () => ({ register, unregister, registering, error, isRegistered }),
    [register, unregister, registering, error, isRegistered],
  );
  return <PushContext value={push}>{children}</PushContext>;
}
