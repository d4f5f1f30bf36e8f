import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { WaveHand } from "@/ui/icons/waveHand";
import { Spinner } from "@/ui/Spinner";
import { Text } from "@/ui/Text";
import { ContactAvatar } from "./ContactAvatar";
import type { FriendEntry } from "./model";
import { PersonName } from "./rows";

interface FriendNudgeItemProps {
  friend: FriendEntry;
  isNudged: boolean;
  isNudging: boolean;
  onNudge: (friend: FriendEntry) => unknown;
}

export function FriendNudgeItem({ friend, isNudged, isNudging, onNudge }: FriendNudgeItemProps) {
  const { t } = useTranslation("inviteFriendsScreen");
  const label = t(isNudging ? "sendingNudge" : isNudged ? "nudgedStatus" : "nudgeButton");
  const disabled = isNudged || isNudging;
  return (
    <View className="flex-row items-center gap-4 py-2">
      <ContactAvatar id={friend.id} name={friend.name} avatar={friend.avatar} />
      <PersonName name={friend.name} className="flex-1" />
      <Button
        variant="outline"
        size="sm"
        aria-label={`${label} ${friend.name}`}
        disabled={disabled}
        onPress={() => void onNudge(friend)}
        className={cn("px-3", !disabled && "border-neutral-900")}
      >
        {isNudging ? (
          <Spinner size={16} />
        ) : (
          <WaveHand className={cn("size-4", isNudged ? "text-neutral-500" : "text-neutral-900")} />
        )}
        <Text className="text-sm">{label}</Text>
      </Button>
    </View>
  );
}
