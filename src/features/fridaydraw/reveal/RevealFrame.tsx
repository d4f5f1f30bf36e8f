import { type ReactNode } from "react";
import { View } from "react-native";
import { Rays } from "@/features/luckydraw/illustrations/scenes";
import { Gradient, PLAY_GRADIENT } from "@/ui/Gradient";
import { ZorviLogoTitle } from "@/ui/icons/ZorviLogoTitle";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";

export const PlayBackdrop = () => (
  <Gradient colors={PLAY_GRADIENT} start={{ x: 1, y: 0 }} end={{ x: 0, y: 1 }} className="flex-1">
    <Rays />
  </Gradient>
);

const script = { fontFamily: "OleoScriptSwashCaps_400Regular", fontSize: 47, lineHeight: 60 };
/** Keeps a campaign's full name on one line of a narrow phone. */
const smallScript = { ...script, fontSize: 32, lineHeight: 44 };

/** The screen around a swipe card, with the draw's name in lettering below it. */
export function RevealFrame({ name, children }: { name?: string; children: ReactNode }) {
  return (
    <SafeArea header={<NavigationHeader />} backgroundUnderlay={<PlayBackdrop />}>
      <View className="grow items-center justify-center gap-6 pb-6">
        {children}
        {!!name && (
          <View className="items-center gap-1 px-4">
            <ZorviLogoTitle className="text-white" />
            <ThemedText
              maxFontSizeMultiplier={1}
              style={name.length > 12 ? smallScript : script}
              className="text-center text-white"
            >
              {name}
            </ThemedText>
          </View>
        )}
      </View>
    </SafeArea>
  );
}

/** Stands for the card while there is none. */
export const RevealNotice = ({ children }: { children: ReactNode }) => (
  <RevealFrame>
    <View className="items-center gap-4 rounded-2xl bg-white p-8">{children}</View>
  </RevealFrame>
);
