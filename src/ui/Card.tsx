import { Text, View } from "react-native";
import { cn } from "@/core/classNames";
import { type PropsOf } from "./props";
import { TextClassContext } from "./Text";

export function Card({ className, ...props }: PropsOf<typeof View>) {
  return (
    <View
      className={cn(
        "rounded-lg border border-border bg-card shadow-sm shadow-foreground/10",
        className,
      )}
      {...props}
    />
  );
}
Card.displayName = "Card";

export function CardHeader({ className, ...props }: PropsOf<typeof View>) {
  return <View className={cn("flex-col gap-1.5 p-6", className)} {...props} />;
}
CardHeader.displayName = "CardHeader";

export function CardTitle({ className, ...props }: PropsOf<typeof Text>) {
  return (
    <Text
      role="heading"
      aria-level={3}
      className={cn(
        "font-figures text-2xl font-semibold leading-none tracking-tight text-card-foreground",
        className,
      )}
      {...props}
    />
  );
}
CardTitle.displayName = "CardTitle";

export function CardDescription({ className, ...props }: PropsOf<typeof Text>) {
  return <Text className={cn("font-body text-sm text-muted-foreground", className)} {...props} />;
}
CardDescription.displayName = "CardDescription";

export function CardContent({ className, ...props }: PropsOf<typeof View>) {
  return (
    <TextClassContext value="text-card-foreground">
      <View className={cn("p-6 pt-0", className)} {...props} />
    </TextClassContext>
  );
}
CardContent.displayName = "CardContent";

export function CardFooter({ className, ...props }: PropsOf<typeof View>) {
  return <View className={cn("flex-row items-center p-6 pt-0", className)} {...props} />;
}
CardFooter.displayName = "CardFooter";
