import { Slot } from "@rn-primitives/slot";
import { createContext, useContext } from "react";
import { Text as PlatformText } from "react-native";
import { cn } from "@/core/classNames";
import { type PropsOf } from "./props";

/** Classes that a container (a button, an alert, a tooltip) gives to every text inside it. */
export const TextClassContext = createContext<string | undefined>(undefined);

export interface TextProps extends PropsOf<typeof PlatformText> {
  /** Draws the only child in place of a text element, with this text's classes and properties. */
  asChild?: boolean | undefined;
}

export function Text({ asChild = false, className, ...props }: TextProps) {
  const inherited = useContext(TextClassContext);
  const Element = asChild ? Slot<typeof PlatformText> : PlatformText;
  return <Element className={cn("text-base text-foreground", inherited, className)} {...props} />;
}
Text.displayName = "Text";
