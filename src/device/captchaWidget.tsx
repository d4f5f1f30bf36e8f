import HCaptcha from "@hcaptcha/react-native-hcaptcha";
import { useEffect, useRef, type ReactNode } from "react";
import { Platform } from "react-native";

export interface CaptchaWidgetProps {
  visible: boolean;
  siteKey: string;
  scriptUrl: string;
  size: "invisible" | "normal" | "compact";
  languageCode: string;
  /**
   * Receives "open", "cancel", "challenge-closed", "error" or "expired", or else the token. A token
   * that isn't marked as used is followed by "expired" after two minutes.
   */
  onMessage: (message: string, markUsed?: () => void) => void;
  /** Lie over the widget, where nothing below can be pressed. */
  children?: ReactNode;
}

/** An iPhone loads no script over http into a page that came over https. */
const pageOf = (scriptUrl: string) =>
  scriptUrl.startsWith("http:") ? new URL(scriptUrl).origin : "https://hcaptcha.com";

const signals = ["open", "cancel", "challenge-closed", "expired"];

/**
 * In milliseconds. An iPhone never shows a modal that comes while the last one still fades out, or leaves it
 * unseen over the app, where it takes every touch (react-native issue 50152). Two captchas follow each other
 * when a swipe wins a draw.
 */
const fadeTime = Platform.OS === "ios" ? 700 : 0;

/** The hCaptcha widget, in a web view that covers the screen while it is visible. */
export function CaptchaWidget({ visible, scriptUrl, onMessage, ...props }: CaptchaWidgetProps) {
  const widget = useRef<HCaptcha>(null);
  const hiddenAt = useRef(-fadeTime);
  useEffect(() => {
    if (!visible) return widget.current?.hide();
    const wait = hiddenAt.current + fadeTime - performance.now();
    const timer = setTimeout(() => widget.current?.show(), wait);
    return () => {
      clearTimeout(timer);
      hiddenAt.current = performance.now();
    };
  }, [visible]);
  return (
    <HCaptcha
      ref={widget}
      {...props}
      jsSrc={scriptUrl}
      baseUrl={pageOf(scriptUrl)}
      showLoading={false}
      hasBackdrop={false}
      onMessage={({ nativeEvent: { data }, success, markUsed }) => {
        if (data === "challenge-expired") return onMessage("expired");
        // Error names such as "network-error" arrive through the same callback as tokens.
        onMessage(success || signals.includes(data) ? data : "error", markUsed);
      }}
    />
  );
}
