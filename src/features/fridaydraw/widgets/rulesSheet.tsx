import { Rules } from "@/features/luckydraw/widgets/rulesSheet";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { sheetOfHeight } from "./sheetOptions";

export const InfoContent = () => (
  <Rules texts="fridayDraw.infoSheet" termsPath="/daverizuz-terms" />
);

export function useShowFridayDrawInfo() {
  const { showBottomSheet } = useGlobalModal();
  return () => void showBottomSheet({ component: InfoContent, options: sheetOfHeight("90%") });
}
