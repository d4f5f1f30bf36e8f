import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Avatar } from "@/ui/Avatar";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { DeviceContact, FriendEntry } from "./model";

const row = "min-h-[60px] flex-row items-center gap-3 py-1.5 active:opacity-70";

const contactColors = [
  "bg-orange-700",
  "bg-blue-600",
  "bg-pink-600",
  "bg-green-700",
  "bg-purple-600",
  "bg-red-600",
  "bg-yellow-700",
  "bg-indigo-600",
];

export function PersonName({ name, className }: { name: string; className?: string }) {
  return (
    <ThemedText
      type="Body/MD/Semi-bold"
      numberOfLines={1}
      className={cn("text-neutral-900", className)}
    >
      {name}
    </ThemedText>
  );
}

interface ContactItemProps {
  contact: DeviceContact;
  onPress: (contact: DeviceContact) => void;
}

export function ContactItem({ contact, onPress }: ContactItemProps) {
  const { name, phoneNumber } = contact;
  return (
    <Pressable role="button" onPress={() => onPress(contact)} className={row}>
      <Avatar
        size="lg"
        fallback={name || "?"}
        fallbackBgClassName={contactColors[name.length % contactColors.length]}
      />
      <View className="flex-1 gap-0.5">
        <PersonName name={name} />
        <ThemedText type="Body/SM/Regular" numberOfLines={1} className="text-neutral-600">
          {phoneNumber}
        </ThemedText>
      </View>
    </Pressable>
  );
}

interface FriendItemProps {
  friend: FriendEntry;
  onPress?: ((friend: FriendEntry) => void) | undefined;
}

export function FriendItem({ friend, onPress }: FriendItemProps) {
  return (
    <Pressable role="button" onPress={() => onPress?.(friend)} className={row}>
      <Avatar size="lg" src={friend.avatar} fallback={friend.name} />
      <View className="flex-1 gap-1">
        <PersonName name={friend.name} />
        <View className="flex-row items-center gap-2">
          <View className="rounded-full border border-neutral-300 px-2 py-0.5">
            <ThemedText type="Body/XSM/Semi-bold" className="text-neutral-900">
              {`${friend.points} pts`}
            </ThemedText>
          </View>
          <ThemedText type="Body/XSM/Regular" numberOfLines={1} className="shrink text-neutral-600">
            {`${friend.referrals} Referral/s`}
          </ThemedText>
        </View>
      </View>
    </Pressable>
  );
}
