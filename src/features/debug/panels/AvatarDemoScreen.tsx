import { useState } from "react";
import { View } from "react-native";
import { systemAlert } from "@/device/systemAlert";
import { Avatar, type AvatarProps, type AvatarSize } from "@/ui/Avatar";
import { AvatarGroup } from "@/ui/AvatarGroup";
import { Action, Hint, Label, Section, Wrap } from "../widgets";
import { AvatarEditor, presets, servicePicture } from "./AvatarEditor";

const userName = "Kit Lorenzen";

const members = ["Mira Holt", "Tessa Brook", "Noor Pellam", "Ravi Ostrander", "Odile Marsh"].map(
  (fallback, index) => ({ fallback, src: index < 3 ? presets[index]?.uri : undefined }),
);

const sizeRows: AvatarSize[][] = [
  ["xs", "sm", "md", "lg", "xl"],
  ["2xl", "3xl"],
];

const states: [title: string, hint: string, props: AvatarProps][] = [
  ["Network image", "Avatar loaded from URL", { src: servicePicture("demo") }],
  ["User name initials", "Avatar generated based on user name", { fallback: userName }],
  ["Default avatar", "Use default SVG icon", {}],
  ["With edit button", "Display edit indicator", { fallback: "Test User", showEditButton: true }],
];

export function AvatarDemoScreen() {
  const [picture, setPicture] = useState<string>();
  return (
    <>
      <Section title="Avatar system demo">
        <Hint>Show the various functions and usage of the avatar component</Hint>
      </Section>
      <Section title="Editable avatar">
        <View className="items-center gap-2">
          <AvatarEditor
            size="3xl"
            currentAvatar={picture}
            userName={userName}
            onAvatarChange={(chosen, source) => {
              if (chosen) setPicture(chosen);
              systemAlert("Avatar updated", `New avatar set via ${source}`);
            }}
          />
          <Hint>Click the avatar to edit</Hint>
        </View>
      </Section>
      <Section title="Avatar size">
        {sizeRows.map((sizes) => (
          <Wrap key={sizes[0]}>
            {sizes.map((size) => (
              <Avatar key={size} size={size} fallback={size.toUpperCase()} />
            ))}
          </Wrap>
        ))}
      </Section>
      <Section title="Avatar group">
        <Hint>Display the first 3, others are represented by numbers</Hint>
        <AvatarGroup avatars={members} max={3} size="md" />
        <Hint>Display the first 4</Hint>
        <AvatarGroup avatars={members} max={4} size="lg" />
      </Section>
      <Section title="Avatar status">
        {states.map(([title, hint, props]) => (
          <View key={title} className="flex-row items-center gap-3">
            <Avatar size="lg" {...props} />
            <View className="flex-1">
              <Label>{title}</Label>
              <Hint>{hint}</Hint>
            </View>
          </View>
        ))}
      </Section>
      <Section title="Test functions">
        <Action label="Clear avatar" variant="outline" onPress={() => setPicture(undefined)} />
        <Action
          label="Random preset avatar"
          variant="outline"
          onPress={() => setPicture(servicePicture(`random${Date.now()}`))}
        />
      </Section>
    </>
  );
}
