import { type ReactNode } from "react";
import { View } from "react-native";
import { Message } from "@/shell/Message";
import { LiveRegion } from "@/ui/LiveRegion";

interface SheetMessageProps {
  picture: ReactNode;
  title: string;
  text: string;
}

/** The top of a sheet without a title bar. */
export const SheetMessage = ({ picture, title, text }: SheetMessageProps) => (
  <LiveRegion says={`${title}. ${text}`} className="gap-5 pb-4 pt-4">
    <View className="items-center">{picture}</View>
    <Message type="Heading/SM/Semi-bold" title={title} text={text} />
  </LiveRegion>
);

export const sizedToContent = { enableDynamicSizing: true, enablePanDownToClose: true };
