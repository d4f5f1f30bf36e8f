import { useTranslation } from "@/i18n/i18n";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { TokenSelectorContent, type TokenSelection } from "./TokenSelectorContent";

interface TokenSelectorRequest extends TokenSelection {
  title?: string | undefined;
}

/** Gives a function that lets the user choose. The sheet keeps the balances of the moment it opened. */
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
