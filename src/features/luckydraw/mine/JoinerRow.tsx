import { format } from "date-fns/format";
import { useTranslation } from "@/i18n/i18n";
import { type AvatarSize } from "@/ui/Avatar";
import { instantOf } from "../drawStatus";
import type { LuckyDrawJoiner } from "../model";
import { PersonRow } from "../widgets/WinnerItemRow";

export function JoinerRow({ item, avatarSize }: { item: LuckyDrawJoiner; avatarSize: AvatarSize }) {
  const { t } = useTranslation();
  const name = item.user?.username || t("common.anonymous");
  const joinedAt = instantOf(item.joinedAt);
  return (
    <PersonRow
      name={name}
      title={`@${name}`}
      avatar={item.user?.avatar}
      avatarSize={avatarSize}
      detail={joinedAt ? format(joinedAt, "MMM d, HH:mm") : "--"}
    />
  );
}
