import { deviceFingerprint } from "@/device/deviceFingerprint";
import { setItem } from "@/device/keyValueStore";
import "@/device/random";
import { leftoversRemoved, storedDeviceId } from "./installation";
import { logger } from "./logger";
import { AsyncStorageKey } from "./storageKeys";

const log = logger.child({ module: "deviceManager" });

let deviceId: string | undefined;
let fingerprint: string | undefined;

async function renewDeviceId() {
  const id = crypto.randomUUID();
  deviceId = id;
  await leftoversRemoved;
  await setItem(AsyncStorageKey.DeviceId, id);
}

async function loadDeviceId() {
  const stored = await storedDeviceId;
  // The id may have been replaced while the old one was being read.
  if (deviceId) return;
  if (stored) deviceId = stored;
  else await renewDeviceId();
}

loadDeviceId().catch((error) => log.warn("No device ID for now", error));
deviceFingerprint()
  .then((value) => (fingerprint = value))
  .catch((error) => log.warn("No device fingerprint", error));

/** Identifies this device to the backend. Every request reads both values, so neither getter blocks. */
export const deviceManager = {
  getDeviceIdSync: () => deviceId,
  getDeviceFingerprint: async () => fingerprint,
  /** The next user of this device gets an id of their own. */
  clearDeviceId: renewDeviceId,
};
