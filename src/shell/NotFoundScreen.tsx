import { Link, Redirect, useRoute } from "expo-router";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";

/**
 * Paths of the app's own share links. A link without a code, or from an older version, still opens
 * the app.
 */
const linkPaths = ["i", "r", "invite", "raffle"];

export function NotFoundScreen() {
  const { t } = useTranslation();
  const { "not-found": segments } = (useRoute().params ?? {}) as { "not-found"?: string[] };
  const path = segments?.[0] ?? "";
  if (linkPaths.includes(path)) {
    logger.info("NotFound: detected deep link path, returning null", { path });
    return <Redirect href="/" />;
  }
  return (
    <ThemedView className="items-center justify-center gap-4 p-5">
      <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-center">
        {t("notFound.title")}
      </ThemedText>
      <Link href="/" replace className="min-h-11 justify-center py-2 text-center">
        <ThemedText type="Heading/MD/Semi-bold" className="text-primary">
          {t("notFound.goHome")}
        </ThemedText>
      </Link>
    </ThemedView>
  );
}
