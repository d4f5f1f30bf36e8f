import { router } from "expo-router";
import { logger } from "@/core/logger";
import { useRouteParams } from "@/ui/useRouteParams";
import { Capture } from "./Capture";

const log = logger.child({ page: "CameraCaptureScreen" });

/** Photographs a document and hands the picture's address to the page that asked for it. */
export function CameraCaptureScreen() {
  const { returnTo, captureSide } = useRouteParams<{
    returnTo?: string;
    captureSide?: string;
  }>();

  function handBack(uri: string) {
    if (returnTo === "proof-of-identity" && captureSide) {
      const name = captureSide === "front" ? "capturedPhotoFront" : "capturedPhotoBack";
      router.dismissTo({
        pathname: "/card-application/proof-of-identity",
        params: { [name]: uri, captureSide },
      });
    } else {
      router.dismissTo({
        pathname: "/card-application/document-upload",
        params: { capturedPhoto: uri },
      });
    }
  }

  return <Capture subject="photo" log={log} onSubmit={handBack} />;
}
