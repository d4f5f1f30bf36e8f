import { ActivityIndicator, View, type ViewStyle } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "../ThemedText";
import { useSpoken } from "../useSpoken";

interface LoadingScreenProps {
  visible?: boolean | undefined;
  /** "Loading" without one. An empty text shows only the wheel. */
  message?: string | undefined;
  /** When true, it covers the screen and blocks touches; when false, it fills its parent. */
  overlay?: boolean | undefined;
  backgroundColor?: string | undefined;
  indicatorColor?: string | undefined;
  textColor?: string | undefined;
  size?: "small" | "large" | undefined;
}

const shadow: ViewStyle = {
  shadowColor: "#000",
  shadowOffset: { width: 0, height: 2 },
  shadowOpacity: 0.1,
  shadowRadius: 4,
  elevation: 3,
};

export function LoadingScreen({
  visible = true,
  message,
  overlay = true,
  backgroundColor = "rgba(0, 0, 0, 0)",
  indicatorColor = "#FFFFFF",
  textColor = "#FFFFFF",
  size = "large",
}: LoadingScreenProps) {
  const { t } = useTranslation();
  const text = message ?? t("controls.loading");
  useSpoken(visible ? text : "");
  if (!visible) return null;
  const box = (
    <View
      accessible
      role="alert"
      className="min-h-28 min-w-28 max-w-40 items-center justify-center gap-3 rounded-2xl bg-neutral-700/95 p-1"
      style={shadow}
    >
      <ActivityIndicator aria-hidden size={size} color={indicatorColor} />
      {!!text && (
        <ThemedText type="Body/SM/Semi-bold" className="text-center" style={{ color: textColor }}>
          {text}
        </ThemedText>
      )}
    </View>
  );
  return overlay ? (
    <View
      className="absolute inset-0 z-[9999] items-center justify-center backdrop-blur-sm"
      style={{ backgroundColor }}
    >
      {box}
    </View>
  ) : (
    <View className="flex-1 items-center justify-center">{box}</View>
  );
}
