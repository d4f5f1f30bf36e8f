import { router } from "expo-router";
import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { LogViewer } from "@/features/settings/tools/LogViewer";
import { AvatarDemoScreen } from "./panels/AvatarDemoScreen";
import { EnvironmentConfigDebugger } from "./panels/EnvironmentConfigDebugger";
import { LoaderButtonExample } from "./panels/LoaderButtonExample";
import { ReferralTest } from "./panels/ReferralTest";
import { TaskDebugger } from "./panels/TaskDebugger";
import { TooltipPreview } from "./panels/TooltipPreview";
import { UserAccountDisplay } from "./panels/UserAccountDisplay";
import { Page, Row } from "./widgets";

export function DebugerScreen() {
  useScreenTracking("Debuger");
  return (
    <Page>
      <TooltipPreview />
      <Row
        label="Haptics Playground →"
        hint="Tune primitives, presets, and custom rhythm patterns."
        onPress={() => router.push("/debug/haptics")}
      />
      <EnvironmentConfigDebugger />
      <TaskDebugger />
      <UserAccountDisplay />
      <ReferralTest />
      <AvatarDemoScreen />
      <LoaderButtonExample />
      <View className="h-[480px] overflow-hidden rounded-2xl">
        <LogViewer />
      </View>
    </Page>
  );
}
