import { cn } from "@/core/classNames";
import { logger } from "@/core/logger";
import { copyToClipboard } from "@/core/clipboard";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "./Button";
import { Copy } from "./icons/copy";
import { toast, type ToastPosition } from "./toast/toast";

const log = logger.child({ component: "CopyButton" });

interface CopyButtonProps {
  text?: string | undefined;
  onCopy?: (() => void) | undefined;
  /** Clears the clipboard after this many seconds, even if the app has been closed by then. */
  clearAfterSeconds?: number | undefined;
  /** The position of the confirmation toast. */
  position?: ToastPosition | undefined;
  successMessage?: string | undefined;
  className?: string | undefined;
  iconClassName?: string | undefined;
}

export function CopyButton({
  text,
  onCopy,
  clearAfterSeconds,
  position = "top",
  successMessage,
  className,
  iconClassName,
}: CopyButtonProps) {
  const { t } = useTranslation();
  const copy = async () => {
    if (!text) return;
    try {
      await copyToClipboard(text, clearAfterSeconds);
      log.info("Text copied to clipboard");
      toast.info(successMessage || t("common.copied"), undefined, position);
      onCopy?.();
    } catch (error) {
      log.error("Failed to copy text", error);
    }
  };
  return (
    <Button
      size="xsm"
      aria-label={t("controls.copy")}
      hitSlop={6}
      onPress={copy}
      className={className}
    >
      <Copy className={cn("text-white", iconClassName)} />
    </Button>
  );
}
