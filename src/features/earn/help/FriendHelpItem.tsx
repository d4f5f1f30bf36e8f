import { View } from "react-native";
import { Pressable } from "@/ui/Pressable";
import { BoxShadow } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ContactAvatar } from "../friends/ContactAvatar";
import type { FriendEntry } from "../friends/model";
import { GreyCountdownPill, inThousands } from "../vault/badges";
import { HelpTaskRow } from "./HelpTaskRow";
import { FRIENDS_HELP_TASKS } from "./helpTasks";

interface FriendHelpItemProps {
  friend: FriendEntry;
  onPress: (friendId: string) => void;
}

/** A friend's vault, with the first of the tasks that help to open it. */
export function FriendHelpItem({ friend: { id, name, avatar }, onPress }: FriendHelpItemProps) {
  const [task] = FRIENDS_HELP_TASKS;
  const title = `${name}'s vault`;
  return (
    <View className="mb-3 rounded-2xl bg-white p-4" style={BoxShadow.sm}>
      <View className="flex-row items-center gap-3">
        <ContactAvatar id={id} name={name} avatar={avatar} maxLetters={2} />
        <View className="flex-1 gap-1">
          <GreyCountdownPill />
          <ThemedText type="Heading/XSM/Semi-bold" numberOfLines={1} className="text-neutral-900">
            {title}
          </ThemedText>
        </View>
      </View>
      {task && (
        <>
          <HelpTaskRow
            task={task}
            pointsText={`${inThousands(task.points)}k pts`}
            buttonLabel={title}
            onPress={() => onPress(id)}
            isLast
          />
          <Pressable accessible={false} className="-mt-2 ml-9 self-start active:opacity-60">
            <ThemedText type="Body/XSM/Semi-bold" className="text-neutral-700">
              Show more
            </ThemedText>
          </Pressable>
        </>
      )}
    </View>
  );
}
