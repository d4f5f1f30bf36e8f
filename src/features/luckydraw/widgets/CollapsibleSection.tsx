import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { ChevronUp } from "@/ui/icons/chevronUp";
import { type IconComponent } from "@/ui/icons/icon";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

interface CollapsibleSectionProps {
  header: ReactNode;
  /** Left out by a list, whose rows follow the header. */
  children?: ReactNode;
  isExpandable?: boolean;
  isExpanded?: boolean;
  onToggleExpanded?: () => void;
  showChevron?: boolean;
  headerClassName?: string;
  contentClassName?: string;
}

/** The caller keeps whether it is folded. */
export function CollapsibleSection({
  header,
  children,
  isExpandable = false,
  isExpanded = true,
  onToggleExpanded,
  showChevron = true,
  headerClassName = "border-b border-neutral-200 pb-1",
  contentClassName = "",
}: CollapsibleSectionProps) {
  const Chevron = isExpanded ? ChevronUp : ChevronDown;
  const row = cn("min-h-11 flex-row items-center justify-between gap-2", headerClassName);
  return (
    <View className="gap-3">
      {isExpandable ? (
        <Pressable
          role="button"
          aria-expanded={isExpanded}
          debounceDelay={0}
          onPress={onToggleExpanded}
          className={row}
        >
          {header}
          {showChevron && <Chevron className="size-4 text-neutral-700" />}
        </Pressable>
      ) : (
        <View className={row}>{header}</View>
      )}
      {!!children && (!isExpandable || isExpanded) && (
        <View className={contentClassName}>{children}</View>
      )}
    </View>
  );
}

export function IconTitle({ icon: Icon, title }: { icon?: IconComponent; title: string }) {
  return (
    <View className="shrink flex-row items-center gap-2">
      {Icon && <Icon className="size-5 text-neutral-900" />}
      <ThemedText role="heading" type="Body/MD/Semi-bold" className="shrink text-neutral-900">
        {title}
      </ThemedText>
    </View>
  );
}
