import { Stack } from "expo-router";

export function OnramperLayout() {
  return <Stack screenOptions={{ headerShown: false, animation: "slide_from_right" }} />;
}

export function OnramperStatusLayout() {
  return (
    <Stack
      screenOptions={{ headerShown: false, animation: "fade", presentation: "fullScreenModal" }}
    />
  );
}
