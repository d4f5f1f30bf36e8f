import { Stack } from "expo-router";

export function StatusLayout() {
  return (
    <Stack
      screenOptions={{ headerShown: false, animation: "fade", presentation: "fullScreenModal" }}
    />
  );
}
