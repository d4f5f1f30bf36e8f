import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { ChevronRight } from "@/ui/icons/chevronRight";
import type { IconComponent } from "@/ui/icons/icon";
import { Image, type ImageProps } from "@/ui/Image";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { Pressable } from "@/ui/Pressable";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";

export interface MoneyOption {
  icon?: IconComponent | undefined;
  /** Replaces the icon. */
  imageSource?: ImageProps["source"] | undefined;
  title: string;
  subtitle?: string | undefined;
  onPress: () => void;
  disabled?: boolean | undefined;
}

export interface MoneySection {
  title?: string | undefined;
  headerRight?: ReactNode;
  options: MoneyOption[];
}

interface MoneyOptionsScreenProps {
  title: string;
  description?: string | undefined;
  sections?: MoneySection[] | undefined;
}

export function MoneyOptionsScreen({ title, description, sections = [] }: MoneyOptionsScreenProps) {
  return (
    <SafeArea className="bg-background" header={<NavigationHeader type="back" />}>
      <View className="gap-6 px-4 pb-6 pt-2">
        <ScreenHeading title={title} description={description} />
        {sections.map((section, index) => (
          <View key={index} className="gap-3">
            {!!(section.title || section.headerRight) && (
              <View className="flex-row items-center justify-between">
                <ThemedText type="Body/MD/Semi-bold" className="shrink text-neutral-900">
                  {section.title}
                </ThemedText>
                {section.headerRight}
              </View>
            )}
            {section.options.map((option) => (
              <PaymentOption key={option.title} {...option} />
            ))}
          </View>
        ))}
      </View>
    </SafeArea>
  );
}

export function ScreenHeading({ title, description }: Omit<MoneyOptionsScreenProps, "sections">) {
  return (
    <View className="gap-2">
      <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-neutral-900">
        {title}
      </ThemedText>
      {!!description && (
        <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
          {description}
        </ThemedText>
      )}
    </View>
  );
}

function PaymentOption(option: MoneyOption) {
  const { icon: Icon, imageSource, title, subtitle, onPress, disabled = false } = option;
  return (
    <Pressable
      role="button"
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-4 active:opacity-60",
        disabled && "opacity-50",
      )}
    >
      <View className="size-10 items-center justify-center rounded-full bg-white">
        {imageSource ? (
          <Image source={imageSource} className="size-6" />
        ) : (
          Icon && <Icon width={16} height={16} className="text-neutral-700" />
        )}
      </View>
      <View className="flex-1 gap-1">
        <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
          {title}
        </ThemedText>
        {!!subtitle && (
          <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
            {subtitle}
          </ThemedText>
        )}
      </View>
      <View className="w-3">
        {!disabled && <ChevronRight width={12} height={12} className="text-neutral-600" />}
      </View>
    </Pressable>
  );
}
