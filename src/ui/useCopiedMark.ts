import { useEffect, useState } from "react";

const SHOWN_MS = 2000;

/** Whether to show that something has just been copied. The mark goes by itself. */
export function useCopiedMark() {
  const [isCopied, setCopied] = useState(false);
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setCopied(false), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [isCopied]);
  return { isCopied, markCopied: () => setCopied(true) };
}
