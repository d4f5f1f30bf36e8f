import { useFocusEffect, useRouter } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { View } from "react-native";
import { logger } from "@/core/logger";
import { withoutQueries } from "@/core/scrub";
import { onBackPress } from "@/device/backPress";
import { openBrowserUntilClosed, openUrl } from "@/device/browser";
import { WebPage, type WebPageHandle } from "@/device/webPage";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { goBack } from "@/ui/goBack";
import { IcExternalLink } from "@/ui/icons/icExternalLink";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { RoundButton } from "@/ui/RoundButton";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { toast } from "@/ui/toast/toast";
import { useRouteParams } from "@/ui/useRouteParams";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { checkOnramperIntentAfterExit, intentDetailHref } from "./afterExit";
import { reportWidgetFailure } from "./useWidget";
import { getExternalUrlForWebViewRequest, isWebViewLoadableUrl } from "./webViewLinks";

const log = logger.child({ screen: "OnramperWebView" });

function shouldLoad(requestedUrl: string) {
  if (isWebViewLoadableUrl(requestedUrl)) return true;
  const externalUrl = getExternalUrlForWebViewRequest(requestedUrl);
  openUrl(externalUrl).catch((error: unknown) =>
    log.warn("Failed to open URL externally", {
      requestedUrl: withoutQueries(requestedUrl),
      externalUrl: withoutQueries(externalUrl),
      error: withoutQueries(String(error)),
    }),
  );
  return false;
}

/** Shows the widget inside the app. */
export function OnramperWebViewScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const { partnerContext, url = "" } = useRouteParams();
  const [source, setSource] = useState(url);
  const page = useRef<WebPageHandle>(null);
  const current = useRef({ url, canGoBack: false });
  const hasExited = useRef(false);
  const whenInFront = useWhenInFront();

  const exit = useCallback(async () => {
    if (hasExited.current) return;
    hasExited.current = true;
    const hasOrder = partnerContext && (await checkOnramperIntentAfterExit(partnerContext));
    whenInFront(() => (hasOrder ? router.replace(intentDetailHref(partnerContext)) : goBack()));
  }, [partnerContext, router, whenInFront]);

  useFocusEffect(
    useCallback(
      () => onBackPress(() => (current.current.canGoBack ? page.current?.goBack() : void exit())),
      [exit],
    ),
  );

  async function continueInBrowser() {
    await openBrowserUntilClosed(current.current.url);
    if (!partnerContext || !(await checkOnramperIntentAfterExit(partnerContext))) return;
    if (hasExited.current) return;
    hasExited.current = true;
    whenInFront(() => router.replace(intentDetailHref(partnerContext)));
  }

  async function openPopup(target: string) {
    const context = { targetUrl: withoutQueries(target), partnerContext };
    log.info("Opening popup URL in external browser", context);
    try {
      await openBrowserUntilClosed(target);
      page.current?.reload();
    } catch {
      log.warn("External browser failed, loading in WebView", context);
      if (shouldLoad(target)) setSource(target);
    }
  }

  function onRendererGone(didCrash: boolean) {
    const currentUrl = withoutQueries(current.current.url);
    log.error("Onramper WebView render process gone", { didCrash, partnerContext, currentUrl });
    toast.error(t("addMoney.onramper.loadFailed"));
    void exit();
  }

  const canLoad = isWebViewLoadableUrl(source);
  const externalLink = canLoad && (
    <RoundButton
      className="border border-neutral-300 bg-neutral-100"
      aria-label={t("addMoney.onramper.openInBrowser")}
      onPress={() => void continueInBrowser().catch(reportWidgetFailure)}
    >
      <IcExternalLink className="size-5 text-neutral-900" />
    </RoundButton>
  );
  return (
    <SafeArea
      scrollable={false}
      className="bg-background"
      header={
        <NavigationHeader right={externalLink} onPress={() => void exit()}>
          <ThemedText role="heading" type="Body/SM/Semi-bold" className="flex-1 text-neutral-900">
            {t("addMoney.howToAddTitle")}
          </ThemedText>
        </NavigationHeader>
      }
    >
      {canLoad ? (
        <WebPage
          ref={page}
          url={source}
          label="Onramper"
          loading={
            <View className="absolute inset-0 items-center justify-center bg-background">
              <Spinner />
            </View>
          }
          shouldLoad={shouldLoad}
          onNavigate={(shown) => (current.current = shown)}
          onOpenWindow={(target) => void openPopup(target)}
          onRendererGone={onRendererGone}
        />
      ) : (
        <EmptyState title={t("addMoney.onramper.loadFailed")} />
      )}
    </SafeArea>
  );
}
