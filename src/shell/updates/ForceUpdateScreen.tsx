import { useTranslation } from "@/i18n/i18n";
import { useRouteParams } from "@/ui/useRouteParams";
import { HeldScreen } from "../HeldScreen";
import { useCloseGate } from "../useGateScreen";
import { openStore } from "./forceUpdate";
import { UpdateIllustration } from "./UpdateIllustration";
import { useVersionCheck } from "./useForceUpdate";

/** Covers the whole app while the backend no longer supports this version. */
export function ForceUpdateScreen() {
  const { t } = useTranslation("forceUpdate");
  const { storeUrl } = useRouteParams<{ storeUrl?: string }>();
  // `useForceUpdate` does the fetching; this screen only watches the result.
  const { data, result } = useVersionCheck(false);
  useCloseGate(data !== undefined && !result?.isRequired);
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
