import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Users } from "@/ui/icons/users";
import { ThemedText } from "@/ui/ThemedText";

export function ParticipantCount({ count, className }: { count: number; className?: string }) {
  const { t } = useTranslation();
  return (
    <View
      className={cn(
        "flex-row items-center justify-center gap-2 rounded-lg bg-neutral-100 p-3",
        className,
      )}
    >
      <Users className="size-5 text-neutral-700" />
      <ThemedText type="Body/SM/Semi-bold" className="shrink text-neutral-700">
        {t("fridayDraw.detail.participantCount", { count })}
      </ThemedText>
    </View>
  );
}
