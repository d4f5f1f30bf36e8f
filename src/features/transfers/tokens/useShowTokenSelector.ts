import { useTranslation } from "@/i18n/i18n";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { TokenSelectorContent, type TokenSelection } from "./TokenSelectorContent";

interface TokenSelectorRequest extends TokenSelection {
  title?: string | undefined;
}

/** Returns a function that opens the selector. The sheet shows the balances from when it opened. */
export function useShowTokenSelector({ title, ...selection }: TokenSelectorRequest) {
  const { t } = useTranslation();
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({
      title: title ?? t("createLuckyDraw.choosePrize"),
      component: TokenSelectorContent,
      props: selection,
      options: {
        snapPoints: ["90%"],
        initialSnapIndex: 0,
        enablePanDownToClose: true,
        enableDynamicSizing: false,
        scrollable: true,
      },
    });
}
