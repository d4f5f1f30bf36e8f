import { useContext } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { type IconComponent } from "./icons/icon";
import { type PropsOf } from "./props";
import { TextClassContext } from "./Text";
import { ThemedText, type ThemedTextProps } from "./ThemedText";

interface AlertProps extends PropsOf<typeof View> {
  icon: IconComponent;
  iconClassName?: string | undefined;
  variant?: "destructive" | undefined;
}

/** An inline notice. To interrupt the user, show a sheet instead. */
export function Alert({
  icon: Icon,
  iconClassName,
  variant,
  className,
  children,
  ...props
}: AlertProps) {
  const colour = variant === "destructive" ? "text-destructive" : "text-foreground";
  return (
    <TextClassContext value={colour}>
      <View
        role="alert"
        className={cn(
          "w-full flex-row gap-2 rounded-lg border border-border bg-card p-4",
          className,
        )}
        {...props}
      >
        <Icon className={cn("mt-0.5 size-4", colour, iconClassName)} />
        <View className="flex-1 gap-1">{children}</View>
      </View>
    </TextClassContext>
  );
}

export function AlertTitle({ className, ...props }: ThemedTextProps) {
  return (
    <ThemedText
      type="Body/SM/Semi-bold"
      className={cn("min-h-4 leading-5", className)}
      {...props}
    />
  );
}

export function AlertDescription({ className, ...props }: ThemedTextProps) {
  const isDestructive = useContext(TextClassContext)?.includes("text-destructive");
  return (
    <ThemedText
      type="Body/SM/Regular"
      className={cn(
        "leading-5",
        isDestructive ? "text-destructive/90" : "text-muted-foreground",
        className,
      )}
      {...props}
    />
  );
}
