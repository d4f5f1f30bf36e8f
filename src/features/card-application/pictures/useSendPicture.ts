import { useEffect, useRef } from "react";
import type { CardDocumentUpload } from "@/features/card/applicationRecord/model";
import { useUploadCardDocument } from "@/features/card/applicationRecord/queries";
import { prepareUpload } from "./upload";

const forever = new Promise<never>(() => {});

/**
 * Sends a page's pictures. An upload ends with its page, or an old picture could arrive after a better one. The
 * returned function never settles then, so that whoever awaits it sends no second side and shows nothing to the phone's
 * next user.
 */
export function useSendPicture(options?: Parameters<typeof useUploadCardDocument>[0]) {
  const { mutateAsync: send } = useUploadCardDocument({ ...options, retry: false });
  const running = useRef<AbortController>(undefined);
  useEffect(() => () => running.current?.abort(), []);
  return async (upload: Omit<CardDocumentUpload, "fileType">) => {
    const { signal } = (running.current = new AbortController());
    try {
      await send({ ...(await prepareUpload(upload)), signal });
    } finally {
      if (signal.aborted) await forever;
    }
  };
}
