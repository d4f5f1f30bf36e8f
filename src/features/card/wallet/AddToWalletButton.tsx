import { useTranslation } from "@/i18n/i18n";
import { MainButton } from "../widgets/MainButton";
import { useAppleWallet } from "./queries";

/** Adds the card without leaving the app. It draws nothing where the phone can't do that. */
export function AddToWalletButton({ cardLastFour }: { cardLastFour: string | undefined }) {
  const { t } = useTranslation("spend.card.spendCard");
  const { showAddButton, addToWallet, isLoading } = useAppleWallet(cardLastFour);
  if (!showAddButton) return null;
  return <MainButton label={t("addToWallet")} loading={isLoading} onPress={addToWallet} />;
}
