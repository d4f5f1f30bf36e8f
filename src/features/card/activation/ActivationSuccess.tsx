import { router } from "expo-router";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { MainButton } from "../widgets/MainButton";
import { ActivatedPicture } from "../widgets/pictures";
import { SuccessPage } from "../widgets/SuccessPage";

const goToCard = () => router.dismissTo("/(app)/(tabs)/spend");

export function ActivationSuccess() {
  const { t } = useTranslation("cardActivation.activationSuccess");
  return (
    <SuccessPage
      picture={<ActivatedPicture />}
      title={t("congratulations")}
      text={t("subtitle")}
      onClose={goToCard}
    >
      <MainButton label={t("topUpCard")} onPress={() => router.push("/card/top-up")} />
      <Button variant="ghost" onPress={goToCard}>
        <Text>{t("goToMyCard")}</Text>
      </Button>
    </SuccessPage>
  );
}
