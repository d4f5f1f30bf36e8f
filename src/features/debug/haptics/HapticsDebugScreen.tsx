import { useAtom, useAtomValue } from "jotai";
import { Platform, View } from "react-native";
import { haptic, hapticEnabledAtom, isHapticHydratedAtom } from "@/core/haptics";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SettingsSwitch } from "@/ui/SettingsSwitch";
import { Hint, Page, Row, Section, SmallButton, Wrap } from "../widgets";
import { hapticKinds } from "./pattern";
import { PatternBuilder } from "./PatternBuilder";

const singleEffects = {
  Primitives: ["tap", "medium", "heavy", "soft", "rigid", "selection"],
  Notifications: ["success", "warning", "error"],
} as const;

const presets = [
  ["doubleTap", "light · 80ms · light"],
  ["buildUp", "soft · light · medium · heavy"],
  ["celebrate", "medium · medium · heavy · success"],
  ["unlock", "rigid · rigid · rigid · success"],
  ["countdown", "soft · soft · medium · heavy (600ms)"],
] as const;

export function HapticsDebugScreen() {
  return (
    <Page header={<NavigationHeader type="back" title="Haptics Playground" />}>
      <HapticsPlayground />
    </Page>
  );
}

function HapticsPlayground() {
  const [enabled, setEnabled] = useAtom(hapticEnabledAtom);
  const isHydrated = useAtomValue(isHapticHydratedAtom);

  async function switchTo(value: boolean) {
    await setEnabled(value);
    if (value) haptic.success();
  }

  return (
    <>
      <Section title="Status">
        <View className="-mx-4">
          <SettingsSwitch
            title="Haptic feedback"
            subtitle={`Platform: ${Platform.OS} · Hydrated: ${isHydrated ? "yes" : "no"}`}
            value={enabled}
            onValueChange={(value) => void switchTo(value)}
            isLast
          />
        </View>
      </Section>
      {Object.entries(singleEffects).map(([title, names]) => (
        <Section key={title} title={title}>
          <Wrap>
            {names.map((name) => (
              <SmallButton
                key={name}
                label={name === "tap" ? "tap (light)" : name}
                debounceDelay={0}
                onPress={haptic[name]}
              />
            ))}
          </Wrap>
        </Section>
      ))}
      <Section title="Preset patterns">
        {presets.map(([name, hint]) => (
          <Row key={name} label={name} hint={hint} onPress={() => void haptic[name]()} />
        ))}
      </Section>
      <Section title="Long vibrations (Vibration API)">
        <Hint>
          Uses native Vibration (AudioToolbox on iOS, Vibrator on Android). iOS pulses are
          system-capped at ~400ms; Android honors exact durations.
        </Hint>
        <Wrap>
          <SmallButton label="mention (400ms)" onPress={haptic.mention} />
          <SmallButton label="ring (start)" tone="primary" onPress={() => haptic.ring()} />
          <SmallButton label="stopRing" tone="danger" onPress={haptic.stopRing} />
        </Wrap>
      </Section>
      <PatternBuilder />
      <Section title="Raw API (bypass enabled gate)">
        <Hint>Useful when the toggle is OFF and you still want to verify hardware behavior.</Hint>
        <Wrap>
          {hapticKinds.map((kind) => (
            <SmallButton
              key={kind}
              label={kind}
              tone="danger"
              debounceDelay={0}
              onPress={() => haptic.__debugPlayRaw(kind)}
            />
          ))}
        </Wrap>
      </Section>
    </>
  );
}
