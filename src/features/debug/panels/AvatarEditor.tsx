import { useState } from "react";
import { Modal, View } from "react-native";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { cn } from "@/core/classNames";
import { AVATAR_SERVICE_URL } from "@/core/constants";
import { pickPicture, takePicture } from "@/device/picturePicker";
import { systemAlert } from "@/device/systemAlert";
import { Avatar, type AvatarSize } from "@/ui/Avatar";
import { Pressable } from "@/ui/Pressable";
import { Action, Hint, Label, Page, Section, Spread } from "../widgets";

type Source = "camera" | "library" | "preset";
/** No picture means that the avatar was removed. */
type OnChoice = (picture: string | undefined, source: Source) => void;

export const servicePicture = (seed: string) =>
  `${AVATAR_SERVICE_URL}/7.x/avataaars/png?seed=${seed}&size=200`;

export const presets = "amber birch cedar dune ember fern grove heath iris juniper kelp lotus"
  .split(" ")
  .map((seed, index) => ({ id: String(index + 1), uri: servicePicture(seed), type: "preset" }));

const cropped = { allowsEditing: true, aspect: [1, 1] as [number, number], quality: 0.8 };

interface AvatarOf {
  currentAvatar: string | undefined;
  userName: string;
}

export function AvatarEditor({
  onAvatarChange,
  size = "2xl",
  className,
  ...avatar
}: AvatarOf & { onAvatarChange: OnChoice; size?: AvatarSize; className?: string }) {
  const [visible, setVisible] = useState(false);
  return (
    <View className={cn(className)}>
      <Avatar
        src={avatar.currentAvatar}
        fallback={avatar.userName}
        size={size}
        editable
        showEditButton
        onEdit={() => setVisible(true)}
      />
      <AvatarPicker
        {...avatar}
        visible={visible}
        onSelect={onAvatarChange}
        onClose={() => setVisible(false)}
      />
    </View>
  );
}

function AvatarPicker({
  visible,
  onClose,
  onSelect,
  currentAvatar,
  userName,
}: AvatarOf & { visible: boolean; onClose: () => void; onSelect: OnChoice }) {
  const [lastPreset, setLastPreset] = useState<string>();

  const choose: OnChoice = (picture, source) => {
    onSelect(picture, source);
    onClose();
  };

  async function chooseFrom(source: "camera" | "library") {
    try {
      const picture = await (source === "camera" ? takePicture : pickPicture)(cropped);
      if (picture === "refused") {
        systemAlert("Permission denied", "Camera permission is required to take photos");
      } else if (picture) choose(picture.uri, source);
    } catch {
      const action = source === "camera" ? "take photo" : "select image";
      systemAlert("Error", `Failed to ${action}, please try again`);
    }
  }

  const header = (
    <Spread>
      <Action label="Cancel" variant="ghost" className="w-24" onPress={onClose} />
      <Label role="heading">Edit avatar</Label>
      <View className="w-24" />
    </Spread>
  );
  const outlined = { variant: "outline", className: "grow" } as const;
  return (
    <Modal
      visible={visible}
      animationType="slide"
      presentationStyle="pageSheet"
      aria-label="Edit avatar"
      onRequestClose={onClose}
    >
      <SafeAreaProvider>
        <Page header={header}>
          <View className="items-center gap-2">
            <Avatar src={currentAvatar} fallback={userName} size="3xl" />
            <Hint>Current avatar</Hint>
          </View>
          <Section title="Select photo">
            <Spread>
              <Action {...outlined} label="Take photo" onPress={() => void chooseFrom("camera")} />
              <Action {...outlined} label="Library" onPress={() => void chooseFrom("library")} />
            </Spread>
            <Action
              {...outlined}
              label="Remove avatar"
              onPress={() => choose(undefined, "preset")}
            />
          </Section>
          <Section title="Select preset avatar">
            <View className="flex-row flex-wrap gap-y-3">
              {presets.map(({ id, uri }) => (
                <Pressable
                  key={id}
                  role="button"
                  aria-label={`Preset ${id}`}
                  className="w-1/4 items-center"
                  onPress={() => {
                    setLastPreset(uri);
                    choose(uri, "preset");
                  }}
                >
                  <Avatar
                    src={uri}
                    size="lg"
                    className={cn(
                      "border-2 border-white",
                      (uri === lastPreset || uri === currentAvatar) && "border-neutral-900",
                    )}
                  />
                </Pressable>
              ))}
            </View>
          </Section>
        </Page>
      </SafeAreaProvider>
    </Modal>
  );
}
