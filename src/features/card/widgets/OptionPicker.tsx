import { FlatList, Modal, View } from "react-native";
import { SafeAreaProvider, SafeAreaView } from "react-native-safe-area-context";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Check } from "@/ui/icons/check";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

export interface PickerOption {
  label: string;
  value: string;
}

interface OptionPickerProps {
  visible: boolean;
  title: string;
  options: PickerOption[];
  selected: PickerOption | undefined;
  onSelect: (option: PickerOption) => void;
  onClose: () => void;
}

/** A page that slides up with a long list. A tap on a row chooses it and closes the page. */
export function OptionPicker({
  visible,
  title,
  options,
  selected,
  onSelect,
  onClose,
}: OptionPickerProps) {
  const { t } = useTranslation();

  const renderOption = ({ item }: { item: PickerOption }) => {
    const isSelected = item.value === selected?.value;
    return (
      <Pressable
        role="radio"
        aria-checked={isSelected}
        onPress={() => {
          onSelect(item);
          onClose();
        }}
        className={cn(
          "min-h-12 flex-row items-center gap-2 px-4 py-3 active:bg-neutral-100",
          isSelected && "bg-info-100",
        )}
      >
        <ThemedText className={cn("flex-1", isSelected && "text-info-700")}>
          {item.label}
        </ThemedText>
        {isSelected && <Check className="size-5 text-info-700" />}
      </Pressable>
    );
  };

  return (
    <Modal
      visible={visible}
      animationType="slide"
      presentationStyle="pageSheet"
      aria-label={title}
      onRequestClose={onClose}
    >
      {/* A native modal is a window of its own, with insets of its own. */}
      <SafeAreaProvider>
        <SafeAreaView style={{ flex: 1, backgroundColor: "white" }}>
          <View className="h-14 justify-center border-b border-neutral-200 px-20">
            <ThemedText
              role="heading"
              type="Heading/XSM/Semi-bold"
              numberOfLines={1}
              className="text-center"
            >
              {title}
            </ThemedText>
            <Pressable
              role="button"
              onPress={onClose}
              className="absolute inset-y-0 right-0 justify-center px-4 active:opacity-60"
            >
              <ThemedText type="Body/MD/Semi-bold" className="text-primary-700">
                {t("cardWaitlist.doneButton")}
              </ThemedText>
            </Pressable>
          </View>
          <FlatList
            role="radiogroup"
            data={options}
            extraData={selected}
            keyExtractor={({ value }) => value}
            initialNumToRender={20}
            renderItem={renderOption}
          />
        </SafeAreaView>
      </SafeAreaProvider>
    </Modal>
  );
}
