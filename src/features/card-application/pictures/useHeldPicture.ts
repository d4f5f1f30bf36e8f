import { useEffect, useState } from "react";
import { useRouteParams } from "@/ui/useRouteParams";

/** A page's picture. Each new value of the route parameter, which the camera sets, replaces it. */
export function useHeldPicture(
  parameter: "capturedPhoto" | "capturedPhotoFront" | "capturedPhotoBack",
) {
  const captured = useRouteParams()[parameter];
  const [uri, setUri] = useState<string>();
  useEffect(() => {
    if (captured) setUri(captured);
  }, [captured]);
  return [uri, setUri] as const;
}
