import { useEffect, useEffectEvent, useRef } from "react";

const fill = { position: "absolute", width: "100%", height: "100%", objectFit: "cover" } as const;

export function QrCamera({ onCode }: { onCode: (text: string) => void }) {
  const video = useRef<HTMLVideoElement>(null);
  const report = useEffectEvent(onCode);
  useEffect(() => {
    let isOpen = true;
    async function watch(player: HTMLVideoElement) {
      const { QRCanvas, rearCamera } = await import("qr/dom.js");
      const camera = await rearCamera(player);
      const canvas = new QRCanvas({}, { cropToSquare: false });
      while (isOpen) {
        const text = await camera.readFrame(canvas, true);
        if (isOpen && typeof text === "string") report(text);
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
