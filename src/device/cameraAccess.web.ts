import { useCallback, useEffect, useState } from "react";
import type { CameraAccess } from "./cameraAccess";

async function readAccess(): Promise<CameraAccess> {
  // `mediaDevices` is undefined on pages that are not served over HTTPS.
  const devices = (await navigator.mediaDevices?.enumerateDevices()) ?? [];
  if (!devices.some(({ kind }) => kind === "videoinput")) return "absent";
  try {
    const { state } = await navigator.permissions.query({ name: "camera" });
    return state === "granted" ? "granted" : "refused";
  } catch {
    return "refused"; // This browser can't query the camera permission.
  }
}

export function useCameraAccess() {
  const [access, setAccess] = useState<CameraAccess>();
  useEffect(() => void readAccess().then(setAccess), []);
  const request = useCallback(async () => {
    try {
      const stream = await navigator.mediaDevices.getUserMedia({ video: true });
      stream.getTracks().forEach((track) => track.stop());
      setAccess("granted");
    } catch {
      // The user has said no, so access stays refused.
    }
  }, []);
  // A page can't open the browser's settings, so it can only prompt again.
  return { access, request, openSettings: request, ask: request };
}
