import { useAtomValue } from "jotai";
import { type FC } from "react";
import { StyleSheet, View } from "react-native";
import { store } from "@/core/store";
import { Inert } from "../Inert";
import { GlobalBottomSheet } from "./GlobalBottomSheet";
import { modalStackAtom, removeModalAtom, type CustomWrapperProps } from "./modalStack";

/**
 * Renders each entry of the modal stack in its own layer. The order of the layers, not `zIndex`,
 * keeps a new sheet on top, even after older ones below it have closed.
 */
export function GlobalBottomSheetProvider() {
  const entries = useAtomValue(modalStackAtom, { store });
  return (
    <View style={StyleSheet.absoluteFill} pointerEvents="box-none">
      {entries.map((modal, index) => {
        const Wrapper = modal.customWrapper as FC<CustomWrapperProps> | undefined;
        return (
          <View key={modal.id} style={StyleSheet.absoluteFill} pointerEvents="box-none">
            <Inert when={index < entries.length - 1}>
              {modal.useCustomWrapper && Wrapper ? (
                <Wrapper modal={modal} onDismiss={() => store.set(removeModalAtom, modal.id)} />
              ) : (
                <GlobalBottomSheet modal={modal} />
              )}
            </Inert>
          </View>
        );
      })}
    </View>
  );
}
