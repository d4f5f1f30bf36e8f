import { Stack } from "expo-router";

export function GrowthLayout() {
  return <Stack screenOptions={{ headerShown: false, animation: "slide_from_right" }} />;
}
