import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { IcClose } from "../icons/icClose";
import { Pressable } from "../Pressable";

/** Sits in the top right corner of a sheet's head. */
export function SheetCloseButton({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  return (
    <Pressable
      role="button"
      aria-label={t("common.close")}
      onPress={onPress}
      className="absolute right-1 top-1 size-12 items-center justify-center rounded-full active:opacity-80"
    >
      <View className="size-10 items-center justify-center rounded-full bg-neutral-200">
        <IcClose className="size-4 text-neutral-900" />
      </View>
    </Pressable>
  );
}
