import type { ComponentProps, ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Button } from "@/ui/Button";
import { Input } from "@/ui/Input";
import { LoaderButton } from "@/ui/LoaderButton";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { Pressable } from "@/ui/Pressable";
import { SafeArea, type SafeAreaProps } from "@/ui/SafeArea";
import { Text, TextClassContext, type TextProps } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useSpoken } from "@/ui/useSpoken";

/*
 * The few pieces of which all debug screens are made.
 */

interface Parent {
  children?: ReactNode;
  className?: string | undefined;
}

/** A column of panels on a grey ground. */
export function Page({ children, ...props }: SafeAreaProps) {
  return (
    <SafeArea
      className="bg-neutral-100"
      header={<NavigationHeader type="back" />}
      keyboardAwareScroll
      bottomContainerStyle={{ backgroundColor: "#f8f9fa" }}
      {...props}
    >
      <View className="grow gap-3 p-4">{children}</View>
    </SafeArea>
  );
}

export function Section({
  title,
  right,
  children,
  className,
}: Parent & { title?: string; right?: ReactNode }) {
  return (
    <View className={cn("gap-3 rounded-2xl bg-white p-4", className)}>
      {!!title && (
        <Spread>
          <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="shrink">
            {title}
          </ThemedText>
          {right}
        </Spread>
      )}
      {children}
    </View>
  );
}

export const Title = (props: TextProps) => (
  <ThemedText role="heading" type="Heading/SM/Semi-bold" {...props} />
);

export const Line = ({ className, ...props }: TextProps) => (
  <Text className={cn("shrink font-body text-sm", className)} {...props} />
);

export const Label = ({ className, ...props }: TextProps) => (
  <ThemedText type="Body/SM/Semi-bold" className={cn("shrink", className)} {...props} />
);

export const Hint = (props: TextProps) => (
  <ThemedText type="Body/XSM/Regular" className="shrink text-neutral-700" {...props} />
);

export const Wrap = ({ children, className }: Parent) => (
  <View className={cn("flex-row flex-wrap items-center gap-2", className)}>{children}</View>
);

/** Its children stand at both ends of a row. */
export const Spread = ({ children }: Parent) => (
  <View className="flex-row items-center justify-between gap-3">{children}</View>
);

export function ValueRow({
  label,
  value,
  className,
}: {
  label: string;
  value: string | number;
  className?: string;
}) {
  return (
    <Spread>
      <Line className="shrink-0 text-neutral-700">{label}</Line>
      <Label className={cn("min-w-0 flex-1 text-right", className)}>{value}</Label>
    </Spread>
  );
}

const noteTones = {
  plain: ["bg-neutral-100", "text-neutral-900"],
  info: ["bg-info-100", "text-info-700"],
  success: ["bg-success-100", "text-success-700"],
  error: ["bg-error-100", "text-error-700"],
} as const;

/** A tinted box with a bold title and one text for each line. */
export function Note({
  tone = "plain",
  title,
  lines = [],
  children,
}: Parent & { tone?: keyof typeof noteTones; title?: string; lines?: string[] }) {
  const [ground, ink] = noteTones[tone];
  const isError = tone === "error";
  useSpoken(isError ? [title, ...lines].filter(Boolean).join("\n") : "");
  return (
    <View {...(isError && { role: "alert" })} className={cn("gap-1 rounded-lg p-3", ground)}>
      <TextClassContext value={ink}>
        {!!title && <Label>{title}</Label>}
        {lines.map((line) => (
          <Line key={line} selectable>
            {line}
          </Line>
        ))}
        {children}
      </TextClassContext>
    </View>
  );
}

export function Action({
  label,
  ...props
}: Omit<ComponentProps<typeof LoaderButton>, "children"> & { label: string }) {
  return (
    <LoaderButton {...props}>
      <Text>{label}</Text>
    </LoaderButton>
  );
}

const buttonTones = {
  default: ["border-neutral-300 bg-neutral-100", "text-neutral-900"],
  primary: ["border-neutral-900 bg-neutral-900", "text-white"],
  danger: ["border-error-100 bg-error-100", "text-error-700"],
} as const;

export function SmallButton({
  label,
  tone = "default",
  className,
  ...props
}: ComponentProps<typeof Button> & { label: string; tone?: keyof typeof buttonTones }) {
  const [face, ink] = buttonTones[tone];
  return (
    <Button
      variant="none"
      size="xsm"
      className={cn("border px-3 active:opacity-60", face, className)}
      {...props}
    >
      <Label className={props.disabled ? undefined : ink}>{label}</Label>
    </Button>
  );
}

/** A pressable block with a label over a hint. */
export function Row({
  label,
  hint,
  onPress,
}: {
  label: string;
  hint: string;
  onPress: () => void;
}) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      className="gap-1 rounded-2xl border border-neutral-200 bg-white px-4 py-3 active:opacity-60"
    >
      <Label>{label}</Label>
      <Hint>{hint}</Hint>
    </Pressable>
  );
}

/** Most fields hold an address, an amount or a secret, so the keyboard changes nothing in them. */
export function Field({ label, ...props }: ComponentProps<typeof Input> & { label?: string }) {
  return (
    <View className="shrink grow gap-2">
      {!!label && <Label>{label}</Label>}
      <Input
        aria-label={label ?? props.placeholder}
        autoCapitalize="none"
        autoCorrect={false}
        {...props}
      />
    </View>
  );
}
