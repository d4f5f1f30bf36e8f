import { useImperativeHandle, useRef, type ReactElement, type Ref } from "react";
import { WebView } from "react-native-webview";

export interface WebPageHandle {
  goBack(): void;
  reload(): void;
}

export interface WebPageProps {
  url: string;
  /** The name for screen readers. */
  label: string;
  /** Covers the page while it loads. */
  loading: ReactElement;
  shouldLoad: (url: string) => boolean;
  onNavigate: (page: { url: string; canGoBack: boolean }) => void;
  onOpenWindow: (url: string) => void;
  onRendererGone: (didCrash: boolean) => void;
  ref?: Ref<WebPageHandle> | undefined;
}

/** A web view with all that a checkout page needs: cookies, pop-ups and media. */
export function WebPage({ url, label, loading, ref, ...events }: WebPageProps) {
  const view = useRef<WebView<object>>(null);
  useImperativeHandle(ref, () => ({
    goBack: () => view.current?.goBack(),
    reload: () => view.current?.reload(),
  }));
  return (
    <WebView
      ref={view}
      aria-label={label}
      source={{ uri: url }}
      // react-native-webview hands links outside this list to the system without asking `shouldLoad`.
      originWhitelist={["*"]}
      onShouldStartLoadWithRequest={(request) => events.shouldLoad(request.url)}
      onNavigationStateChange={events.onNavigate}
      onOpenWindow={({ nativeEvent }) => events.onOpenWindow(nativeEvent.targetUrl)}
      onRenderProcessGone={({ nativeEvent }) => events.onRendererGone(nativeEvent.didCrash)}
      onContentProcessDidTerminate={() => events.onRendererGone(true)}
      javaScriptEnabled
      javaScriptCanOpenWindowsAutomatically
      setSupportMultipleWindows
      domStorageEnabled
      cacheEnabled
      thirdPartyCookiesEnabled
      sharedCookiesEnabled
      allowsInlineMediaPlayback
      mediaPlaybackRequiresUserAction={false}
      startInLoadingState
      renderLoading={() => loading}
    />
  );
}
