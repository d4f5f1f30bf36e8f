import { useCallback } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { supportedTimeZones } from "@/device/timeZones";
import { Check } from "@/ui/icons/check";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { sheetOfHeight } from "../widgets/sheetOptions";

const commonZones = `
  UTC Pacific/Honolulu America/Anchorage America/Vancouver America/Los_Angeles America/Denver
  America/Chicago America/New_York America/Toronto America/Mexico_City America/Sao_Paulo
  America/Buenos_Aires Atlantic/Azores Europe/Dublin Europe/London Europe/Paris Europe/Berlin
  Europe/Madrid Europe/Rome Europe/Amsterdam Europe/Zurich Europe/Stockholm Europe/Helsinki
  Europe/Athens Europe/Istanbul Europe/Kiev Africa/Cairo Africa/Johannesburg Asia/Dubai Asia/Karachi
  Asia/Kolkata Asia/Dhaka Asia/Bangkok Asia/Hong_Kong Asia/Shanghai Asia/Taipei Asia/Singapore
  Asia/Tokyo Asia/Seoul Asia/Manila Asia/Jakarta Asia/Ho_Chi_Minh Australia/Perth Australia/Sydney
  Pacific/Auckland`;

export const ADMIN_TIMEZONE_OPTIONS = supportedTimeZones() ?? commonZones.trim().split(/\s+/);

interface TimezoneChoice {
  selected: string;
  onSelect: (timeZone: string) => void;
}

interface TimezoneSelectorProps extends TimezoneChoice {
  options: string[];
  onDismiss: () => void;
}

export function TimezoneSelectorContent({
  options,
  selected,
  onDismiss,
  onSelect,
}: TimezoneSelectorProps) {
  return (
    <View role="radiogroup" aria-label="Select Timezone" className="gap-1">
      {options.map((zone) => (
        <Pressable
          key={zone}
          role="radio"
          aria-checked={zone === selected}
          onPress={() => {
            onSelect(zone);
            onDismiss();
          }}
          className={cn(
            "h-12 flex-row items-center justify-between rounded-lg px-4 active:opacity-70",
            zone === selected ? "bg-primary-100" : "bg-white",
          )}
        >
          <ThemedText className={zone === selected ? "text-primary-500" : "text-neutral-900"}>
            {zone}
          </ThemedText>
          {zone === selected && <Check className="size-5 text-primary-500" />}
        </Pressable>
      ))}
    </View>
  );
}

export function useShowTimezoneSelector(options = ADMIN_TIMEZONE_OPTIONS) {
  const { showBottomSheet } = useGlobalModal();
  return useCallback(
    (choice: TimezoneChoice) =>
      void showBottomSheet({
        title: "Select Timezone",
        component: TimezoneSelectorContent,
        props: { options, ...choice },
        options: { ...sheetOfHeight("60%"), scrollable: true },
      }),
    [options, showBottomSheet],
  );
}
