import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from "react";
import { trackPicture } from "./localPictures";
import type { Shutter, Still, StillCameraProps } from "./stillCamera";

const fill = { position: "absolute", width: "100%", height: "100%", objectFit: "cover" } as const;

/** expo-camera would return a `data:` address here, which is the whole picture as a text. */
async function capture(player: HTMLVideoElement): Promise<Still> {
  const size = { width: player.videoWidth, height: player.videoHeight };
  const canvas = Object.assign(document.createElement("canvas"), size);
  canvas.getContext("2d")!.drawImage(player, 0, 0);
  const blob = await new Promise<Blob | null>((done) => canvas.toBlob(done, "image/jpeg"));
  if (!blob) throw new Error("The camera gave no picture");
  const uri = URL.createObjectURL(blob);
  trackPicture(uri);
  return { uri, ...size };
}

export function StillCamera({ facing, ref, onUnavailable }: StillCameraProps) {
  const video = useRef<HTMLVideoElement>(null);
  const [isReady, setReady] = useState(false);
  const reportUnavailable = useEffectEvent(onUnavailable);

  useEffect(() => {
    const opening = navigator.mediaDevices.getUserMedia({
      video: { facingMode: facing === "front" ? "user" : "environment", width: { ideal: 1920 } },
    });
    opening.then(
      (stream) => video.current && (video.current.srcObject = stream),
      () => reportUnavailable(),
    );
    return () =>
      void opening.then(
        (stream) => stream.getTracks().forEach((track) => track.stop()),
        () => {},
      );
  }, [facing]);

  useImperativeHandle<Shutter, Shutter>(
    ref,
    () => (isReady ? { takePicture: () => capture(video.current!) } : null),
    [isReady],
  );

  return (
    <video
      ref={video}
      autoPlay
      muted
      playsInline
      aria-busy={!isReady}
      onPlaying={() => setReady(true)}
      // People expect to see themselves as in a mirror. The picture that is taken is not mirrored.
      style={{ ...fill, transform: facing === "front" ? "scaleX(-1)" : "none" }}
    />
  );
}
