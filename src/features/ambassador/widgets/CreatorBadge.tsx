import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Badge } from "@/ui/Badge";
import { IcVerifiedBadge } from "@/ui/icons/icVerifiedBadge";
import { ThemedText } from "@/ui/ThemedText";

export function CreatorBadge({ className }: { className?: string | undefined }) {
  const { t } = useTranslation();
  return (
    <Badge className={cn("bg-[#F3EBFD] py-0.5 pl-1", className)}>
      <IcVerifiedBadge className="size-4 text-play-to" />
      <ThemedText type="Body/XSM/Semi-bold" className="text-[#6423C4]">
        {t("ambassador.badge.creator")}
      </ThemedText>
    </Badge>
  );
}
