import { useLocalSearchParams } from "expo-router";
import { useTranslation } from "@/i18n/i18n";
import { HeldScreen } from "../HeldScreen";
import { openStore } from "./forceUpdate";
import { UpdateIllustration } from "./UpdateIllustration";

/** Stands over everything: the backend no longer serves this version of the app. */
export function ForceUpdateScreen() {
  const { t } = useTranslation("forceUpdate");
  const { storeUrl } = useLocalSearchParams<{ storeUrl?: string }>();
  return (
    <HeldScreen
      title={t("title")}
      illustration={<UpdateIllustration width={280} />}
      text={t("subtitle")}
      action={t("button")}
      onAction={() => openStore(storeUrl)}
    />
  );
}
