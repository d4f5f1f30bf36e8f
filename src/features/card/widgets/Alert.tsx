import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { type IconComponent } from "@/ui/icons/icon";
import { TextClassContext } from "@/ui/Text";

interface AlertProps {
  icon: IconComponent;
  variant?: "destructive" | undefined;
  className?: string | undefined;
  /** `AlertTitle` and `AlertDescription` of the design system. */
  children: ReactNode;
}

/** An information row. Text colours in `className` reach the texts inside. */
export function Alert({ icon: Icon, variant, className = "", children }: AlertProps) {
  const isDestructive = variant === "destructive";
  // A border or a padding meant for the row would be drawn around every text once more.
  const textClasses = className.split(" ").filter((name) => /^(text|font)-/.test(name));
  return (
    <TextClassContext value={cn(isDestructive && "text-destructive", textClasses)}>
      <View
        role="alert"
        className={cn(
          "flex-row items-center gap-3 rounded-2xl border border-border p-3",
          className,
        )}
      >
        <View
          className={cn(
            "size-9 items-center justify-center rounded-full",
            isDestructive ? "bg-error-100" : "bg-primary-100",
          )}
        >
          <Icon className={cn("size-5", isDestructive ? "text-destructive" : "text-primary-700")} />
        </View>
        <View className="flex-1 gap-1">{children}</View>
      </View>
    </TextClassContext>
  );
}
