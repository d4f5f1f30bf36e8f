import { Fragment, useState } from "react";
import { View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { haptic } from "@/core/haptics";
import type { Read } from "@/core/reads";
import { useTranslation } from "@/i18n/i18n";
import { AnimatedView } from "@/ui/AnimatedView";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { ChevronUp } from "@/ui/icons/chevronUp";
import { UserFriends } from "@/ui/icons/userFriends";
import { Loaded } from "@/ui/Loaded";
import { Pressable } from "@/ui/Pressable";
import { Separator } from "@/ui/Separator";
import { ThemedText } from "@/ui/ThemedText";
import { FriendNudgeItem } from "../friends/FriendNudgeItem";
import type { FriendEntry } from "../friends/model";
import { useNudges } from "../friends/useNudges";
import { LoadingNotice } from "../LoadingNotice";

interface FriendsWhoHelpedProps {
  friends: Read<FriendEntry[]>;
  target: number;
}

export function FriendsWhoHelped({ friends, target }: FriendsWhoHelpedProps) {
  const { t } = useTranslation("vaultMission");
  const nudgeProps = useNudges("vault");
  const [isFolded, setIsFolded] = useState(true);
  const [listHeight, setListHeight] = useState(0);
  const reducedMotion = useReducedMotion();
  const Chevron = isFolded ? ChevronDown : ChevronUp;

  const toggle = () => {
    haptic.tap();
    setIsFolded(!isFolded);
  };

  return (
    <View>
      <Pressable
        role="button"
        aria-expanded={!isFolded}
        onPress={toggle}
        className="min-h-11 flex-row items-center gap-2"
      >
        <UserFriends className="size-5 text-neutral-900" />
        <ThemedText type="Heading/XSM/Semi-bold" className="shrink text-neutral-900">
          {t("friendsWhoHelped")}
        </ThemedText>
        <ThemedText type="Body/SM/Regular" className="grow text-neutral-600">
          {`(${friends.data?.length ?? "--"}/${target})`}
        </ThemedText>
        <Chevron className="size-4 text-neutral-700" />
      </Pressable>
      <AnimatedView
        style={{
          overflow: "hidden",
          height: isFolded ? 0 : listHeight,
          transitionProperty: "height",
          transitionDuration: reducedMotion ? 0 : 250,
        }}
      >
        {/* Absolute, so that the list keeps its own height while its frame is folded. */}
        <View
          className="absolute inset-x-0 top-0"
          onLayout={({ nativeEvent }) => setListHeight(nativeEvent.layout.height)}
        >
          {!isFolded && (
            <Loaded
              read={friends}
              loading={<LoadingNotice text={t("loadingFriends")} size={20} className="py-4" />}
              none={
                <ThemedText type="Body/SM/Regular" className="py-4 text-center text-neutral-600">
                  {t("noFriends")}
                </ThemedText>
              }
            >
              {(known) =>
                known.map((friend, index) => (
                  <Fragment key={friend.id}>
                    {index > 0 && <Separator className="bg-neutral-200" />}
                    <FriendNudgeItem {...nudgeProps(friend)} />
                  </Fragment>
                ))
              }
            </Loaded>
          )}
        </View>
      </AnimatedView>
    </View>
  );
}
