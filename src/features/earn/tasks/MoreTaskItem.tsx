import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { CheckCircleFill } from "@/ui/icons/checkCircleFill";
import { Star1 } from "@/ui/icons/star1";
import { ThemedText } from "@/ui/ThemedText";
import { TaskButton, TaskRow } from "./TaskRow";

interface MoreTaskItemProps {
  item: { title: string; description: string; points: string; icon?: string | undefined };
  onClick: () => void;
  isLast: boolean;
  isPending?: boolean | undefined;
  isCompleted?: boolean | undefined;
}

export function MoreTaskItem({
  item: { title, description, points, icon },
  onClick,
  isLast,
  isPending = false,
  isCompleted = false,
}: MoreTaskItemProps) {
  const { t } = useTranslation();
  return (
    <TaskRow
      icon={icon}
      iconSize={32}
      title={title}
      description={description}
      isLast={isLast}
      reward={
        <View className="flex-row items-center gap-1 rounded-full border border-info-500 px-2 py-0.5">
          <Star1 className="size-3 text-info-500" />
          <ThemedText type="Body/XSM/Semi-bold" className="text-info-700">
            {`+${points} points`}
          </ThemedText>
        </View>
      }
      action={
        isCompleted ? (
          <View accessible role="img" aria-label={t("vaultMission.completed")}>
            <CheckCircleFill className="size-8 text-success-500" />
          </View>
        ) : (
          <TaskButton label={title} onPress={onClick} isPending={isPending} />
        )
      }
    />
  );
}
