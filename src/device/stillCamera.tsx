import { CameraView } from "expo-camera";
import { useEffect, useImperativeHandle, useRef, useState, type Ref } from "react";
import { Platform, StyleSheet } from "react-native";
import { onAppCovered } from "./appCovered";

export interface Still {
  /** The address of the picture on the device, never the picture itself. */
  uri: string;
  width: number;
  height: number;
}

/** Null until the camera can take a picture. */
export type Shutter = { takePicture(): Promise<Still> } | null;

export interface StillCameraProps {
  facing: "front" | "back";
  ref: Ref<Shutter>;
  /** Called when the device has no such camera, or it doesn't start. */
  onUnavailable: () => void;
}

/** At full quality a large sensor's JPEG is slow to upload and can exceed the size limit at every retake. */
const still = { shutterSound: true, quality: 0.8 };

/**
 * An ID fills the frame when it is 15 cm away, and recent iPhones are in focus only from 20 cm or more.
 * This zooms in about twice, so that people hold the phone further away. Android counts the zoom otherwise.
 */
const documentZoom = Platform.OS === "ios" ? 0.15 : 0;

/** A live preview that fills its parent. The camera runs for as long as it is mounted. */
export function StillCamera({ facing, ref, onUnavailable }: StillCameraProps) {
  const view = useRef<CameraView>(null);
  const [isReady, setReady] = useState(false);
  const [isCovered, setCovered] = useState(false);
  useEffect(() => onAppCovered(setCovered), []);

  async function takePicture() {
    const { uri, width, height } = await view.current!.takePictureAsync(still);
    return { uri: uri.startsWith("file://") ? uri : `file://${uri}`, width, height };
  }
  useImperativeHandle<Shutter, Shutter>(ref, () => (isReady ? { takePicture } : null), [isReady]);

  return (
    <CameraView
      ref={view}
      style={StyleSheet.absoluteFill}
      facing={facing}
      flash="off"
      // Otherwise an iPhone turns every picture as the app is, also when the phone is held sideways for an ID.
      responsiveOrientationWhenOrientationLocked
      // Otherwise an iPhone's pictures have the size of a video frame. Android ignores the word and takes its largest.
      pictureSize="Photo"
      // Android would flash the whole app white, and leave it so if the camera's page closes at that moment.
      animateShutter={false}
      // While the app is covered, another one may change an iPhone's zoom, and only a new value is set again.
      zoom={!isCovered && facing === "back" ? documentZoom : 0}
      onCameraReady={() => setReady(true)}
      onMountError={onUnavailable}
    />
  );
}
