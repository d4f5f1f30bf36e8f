import { deviceFingerprint } from "@/device/deviceFingerprint";
import { getItem, setItem } from "@/device/keyValueStore";
import "@/device/random";
import { logger } from "./logger";
import { AsyncStorageKey } from "./storageKeys";

const log = logger.child({ module: "deviceManager" });

let deviceId: string | undefined;
let fingerprint: string | undefined;

async function renewDeviceId() {
  const id = crypto.randomUUID();
  deviceId = id;
  await setItem(AsyncStorageKey.DeviceId, id);
}

async function loadDeviceId() {
  const stored = await getItem(AsyncStorageKey.DeviceId);
  // The id may have been cleared, and renewed, while the old one was being read.
  if (deviceId) return;
  if (stored) deviceId = stored;
  else await renewDeviceId();
}

loadDeviceId().catch((error) => log.warn("No device ID for now", error));
deviceFingerprint()
  .then((value) => (fingerprint = value))
  .catch((error) => log.warn("No device fingerprint", error));

/** Who this device is to the backend. Requests ask for both values, so neither answer waits. */
export const deviceManager = {
  getDeviceIdSync: () => deviceId,
  getDeviceFingerprint: async () => fingerprint,
  /** The next user of this device gets an id of their own. */
  clearDeviceId: renewDeviceId,
};
