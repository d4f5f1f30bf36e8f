import { useState } from "react";
import { View } from "react-native";
import { Pressable } from "../Pressable";
import { Text } from "../Text";
import { SheetFooter } from "./SheetFooter";

interface ConfirmModalProps {
  confirmText: string;
  cancelText: string;
  /** Resolves when the confirmed action has finished, successfully or not. */
  onConfirm: () => Promise<void>;
  onCancel: () => void;
}

/** Both buttons are disabled while the confirmed action runs, so that it can't start twice. */
export function ConfirmModal({ confirmText, cancelText, onConfirm, onCancel }: ConfirmModalProps) {
  const [working, setWorking] = useState(false);
  const confirm = async () => {
    setWorking(true);
    await onConfirm();
    setWorking(false);
  };
  const button = "flex-1 justify-center rounded-[8px] px-5 py-[14px] active:opacity-80";
  const label = "text-center font-body-semibold font-medium";
  return (
    <SheetFooter>
      <View className="flex-row gap-3">
        <Pressable
          role="button"
          className={`${button} bg-[#f0f0f0] disabled:opacity-50`}
          disabled={working}
          onPress={onCancel}
        >
          <Text className={`${label} text-[#666]`}>{cancelText}</Text>
        </Pressable>
        <Pressable
          role="button"
          className={`${button} bg-[#0071EB] disabled:opacity-50`}
          disabled={working}
          aria-busy={working}
          onPress={confirm}
        >
          <Text className={`${label} text-white`}>{confirmText}</Text>
        </Pressable>
      </View>
    </SheetFooter>
  );
}
