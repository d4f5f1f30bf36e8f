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
import { errorMessage } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { showNotificationsInForeground } from "@/device/notifications";
import { i18n } from "@/i18n/i18n";
import { registerPushDevice, unregisterPushDevice } from "./device";

interface PushNotification {
  /** Lets the backend send messages to this device. Gives the device's push token; it never fails. */
  register: () => Promise<string | undefined>;
  /** Ends that for the signed-in user. It never fails. */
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
      setError(errorMessage(failure, "Failed to register push device"));
      log.error("Failed to register push device", failure);
      return undefined;
    } finally {
      setRegistering(false);
    }
  }, []);

  const unregister = useCallback(async () => {
    // One that is under way would outlast the user's sign-out.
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

  useEffect(showNotificationsInForeground, []);

  // The backend writes its messages in the language that the registration was sent with.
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
