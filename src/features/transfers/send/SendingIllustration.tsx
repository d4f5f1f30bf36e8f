import { View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { AnimatedView } from "@/ui/AnimatedView";
import { IcDollarCircle } from "@/ui/icons/icDollarCircle";
import { IcWallet } from "@/ui/icons/icWallet";
import { UserAvatar } from "@/ui/UserAvatar";
import { useRest } from "@/ui/useRest";

const glow = { from: { opacity: 0.2 }, "30%": { opacity: 1 }, to: { opacity: 0.2 } };

/** An animation of dollars moving to a user's avatar, or to a wallet icon for a plain address. */
export function SendingIllustration({ username }: { username: string | undefined }) {
  const still = useReducedMotion();
  const rest = useRest();
  return (
    <View aria-hidden className="flex-row items-center gap-3">
      <View className="size-16 items-center justify-center rounded-full bg-primary-100">
        <IcDollarCircle width={32} height={32} className="text-primary-500" />
      </View>
      {[0, 1, 2, 3].map((place) => (
        <AnimatedView
          key={place}
          className="size-2 rounded-full bg-primary-500"
          style={
            !still && {
              animationName: glow,
              animationDuration: 1200,
              animationDelay: 150 * place,
              animationFillMode: "backwards",
              animationTimingFunction: "ease-in-out",
              animationIterationCount: "infinite",
              ...rest,
            }
          }
        />
      ))}
      {username ? (
        <UserAvatar username={username} />
      ) : (
        <View className="size-16 items-center justify-center rounded-full bg-neutral-200">
          <IcWallet width={32} height={32} className="text-neutral-700" />
        </View>
      )}
    </View>
  );
}
