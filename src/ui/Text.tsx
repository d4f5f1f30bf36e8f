import { Slot } from "@rn-primitives/slot";
import { createContext, useContext } from "react";
import { Text as PlatformText } from "react-native";
import { cn } from "@/core/classNames";
import { type PropsOf } from "./props";

/** Classes that a container (a button, an alert, a tooltip) gives to every text inside it. */
export const TextClassContext = createContext<string | undefined>(undefined);

export interface TextProps extends PropsOf<typeof PlatformText> {
  /** Passes the classes and props to the only child in place of rendering a Text. */
  asChild?: boolean | undefined;
}

export function Text({ asChild = false, className, ...props }: TextProps) {
  const inherited = useContext(TextClassContext);
  const Element = asChild ? Slot<typeof PlatformText> : PlatformText;
  return <Element className={cn("text-base text-foreground", inherited, className)} {...props} />;
}
Text.displayName = "Text";
