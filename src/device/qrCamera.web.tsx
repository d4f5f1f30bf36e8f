import { useEffect, useRef, useState } from "react";
import type { CameraAccess } from "./qrCamera";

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
  return {
    access,
    async ask() {
      try {
        const stream = await navigator.mediaDevices.getUserMedia({ video: true });
        stream.getTracks().forEach((track) => track.stop());
        setAccess("granted");
      } catch {
        // A page can't open the browser's settings, so access stays refused.
      }
    },
  };
}

const fill = { position: "absolute", width: "100%", height: "100%", objectFit: "cover" } as const;

export function QrCamera({ onCode }: { onCode: (text: string) => void }) {
  const video = useRef<HTMLVideoElement>(null);
  const onCodeRef = useRef(onCode);
  onCodeRef.current = onCode;
  useEffect(() => {
    let isOpen = true;
    async function watch(player: HTMLVideoElement) {
      const { QRCanvas, rearCamera } = await import("qr/dom.js");
      const camera = await rearCamera(player);
      const canvas = new QRCanvas({}, { cropToSquare: false });
      while (isOpen) {
        const text = await camera.readFrame(canvas, true);
        if (isOpen && typeof text === "string") onCodeRef.current(text);
        await new Promise(requestAnimationFrame);
      }
      camera.stop();
    }
    // Another program may be using the camera. The user can still pick a picture.
    watch(video.current!).catch(() => {});
    return () => void (isOpen = false);
  }, []);
  return <video ref={video} muted playsInline style={fill} />;
}
