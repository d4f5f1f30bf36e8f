import { logger } from "@/core/logger";
import { openUrl } from "@/device/browser";
import { ThemedText, type ThemedTextProps } from "@/ui/ThemedText";

const log = logger.child({ component: "TextLink" });

/** Words inside a sentence that open a page in the system's browser. */
export function TextLink({ url, ...props }: ThemedTextProps & { url: string }) {
  function open() {
    log.info("Opening link", { url });
    openUrl(url).catch((error: unknown) => log.error("Failed to open link", error));
  }
  return (
    <ThemedText
      role="link"
      type="Body/SM/Semi-bold"
      className="text-neutral-900 underline"
      onPress={open}
      {...props}
    />
  );
}
