import { type ReactNode } from "react";
import { View } from "react-native";
import { Message } from "@/shell/Message";

interface SheetMessageProps {
  picture: ReactNode;
  title: string;
  text: string;
}

/** The top of a sheet without a title bar. */
export const SheetMessage = ({ picture, title, text }: SheetMessageProps) => (
  <View aria-live="polite" className="gap-5 pb-4 pt-4">
    <View className="items-center">{picture}</View>
    <Message type="Heading/SM/Semi-bold" title={title} text={text} />
  </View>
);

export const sizedToContent = { enableDynamicSizing: true, enablePanDownToClose: true };
