import { useState } from "react";
import { ScrollView, View } from "react-native";
import { Avatar, type AvatarSize } from "@/ui/Avatar";
import { AvatarGroup } from "@/ui/AvatarGroup";
import { HStack } from "@/ui/HStack";
import { ThemedText } from "@/ui/ThemedText";
import picture from "../../assets/icon.png";

const sizes: AvatarSize[] = ["xs", "sm", "md", "lg", "xl", "2xl"];
const names = ["ann", "Bob", "Cleo", "Dan", "Eve", "Finn", "Gus", "Hana", "李雷", "  kim", " "];

export default function Avatars() {
  const [edits, setEdits] = useState(0);
  return (
    <ScrollView className="bg-neutral-100" contentContainerClassName="gap-6 p-4">
      <HStack space={2} className="items-end">
        {sizes.map((size) => (
          <Avatar key={size} size={size} src={picture} alt="Zorvi" />
        ))}
      </HStack>
      <HStack space={2} className="items-end">
        {sizes.map((size) => (
          <Avatar key={size} size={size} fallback="Bob" />
        ))}
      </HStack>
      <HStack space={2} className="items-end">
        {sizes.map((size) => (
          <Avatar key={size} size={size} className="bg-white" />
        ))}
      </HStack>
      <HStack space={2} className="flex-wrap">
        {names.map((name) => (
          <Avatar key={name} fallback={name} />
        ))}
        <Avatar src="http://localhost:4731/gone.png" fallback="Picture gone" />
      </HStack>
      <HStack space={2} className="items-end">
        {sizes.map((size) => (
          <Avatar key={size} size={size} fallback="Bob" showEditButton />
        ))}
      </HStack>
      <HStack space={4} className="items-center">
        <Avatar
          size="3xl"
          src={picture}
          showEditButton
          editable
          onEdit={() => setEdits(edits + 1)}
        />
        <ThemedText type="Body/SM/Regular">Pressed {edits} times</ThemedText>
      </HStack>
      <View className="gap-3">
        {[5, 3].map((count) => (
          <AvatarGroup
            key={count}
            avatars={names.slice(0, count).map((fallback) => ({ fallback }))}
          />
        ))}
        <AvatarGroup
          size="sm"
          avatars={[{ src: picture }, { fallback: "Dan" }, {}, { fallback: "Eve" }]}
        />
        <AvatarGroup size="lg" max={0} avatars={names.map((fallback) => ({ fallback }))} />
      </View>
    </ScrollView>
  );
}
