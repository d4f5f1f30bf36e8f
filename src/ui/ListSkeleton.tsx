import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Skeleton } from "./Skeleton";

/** A placeholder for rows that have a round picture, two lines of text and a value. */
export function ListSkeleton({ rows = 6 }: { rows?: number | undefined }) {
  const { t } = useTranslation();
  return (
    <View accessible role="progressbar" aria-label={t("controls.loading")} className="gap-3">
      {Array.from({ length: rows }, (_, row) => (
        <View key={row} className="h-14 flex-row items-center gap-3">
          <Skeleton className="size-10 rounded-full" />
          <View className="flex-1 gap-2">
            <Skeleton className="h-4 w-3/5" />
            <Skeleton className="h-3 w-2/5" />
          </View>
          <Skeleton className="h-4 w-14" />
        </View>
      ))}
    </View>
  );
}
