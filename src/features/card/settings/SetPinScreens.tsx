import { router } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { explainFailure } from "@/core/api/explainFailure";
import { RAIN_CARD_PUBLIC_KEY } from "@/core/constants";
import { useTranslation } from "@/i18n/i18n";
import { CodeInput } from "@/ui/CodeInput";
import { SpokenText } from "@/ui/SpokenText";
import { useAdvance } from "@/ui/useAdvance";
import { useUpdateCardPinSecure } from "../secure/hooks";
import { CardPage } from "../widgets/CardPage";
import { MainButton } from "../widgets/MainButton";
import { SuccessPage } from "../widgets/SuccessPage";

const PIN_LENGTH = 4;

export function SetPin() {
  const { t } = useTranslation();
  const { updatePin, isUpdating } = useUpdateCardPinSecure(RAIN_CARD_PUBLIC_KEY);
  const advance = useAdvance();
  const [pin, setPin] = useState("");
  const [failure, setFailure] = useState<string>();

  async function submit() {
    try {
      await updatePin({ newPin: pin });
      // The update has also told its end in a toast, for whoever has gone on to another screen.
      advance("/card/settings/set-pin-success");
    } catch (error) {
      const own = { title: "", message: t("spend.card.topUp.tryAgainLater") };
      setFailure(explainFailure(error, own).message);
    }
    setPin("");
  }

  return (
    <CardPage
      title={t("spend.card.settings.setPinTitle")}
      description={t("spend.card.settings.setPinDescription")}
      action={
        <MainButton
          label={t("common.Continue")}
          disabled={pin.length !== PIN_LENGTH}
          loading={isUpdating}
          onPress={submit}
        />
      }
    >
      <View className="gap-3 pt-4">
        <CodeInput
          secret
          length={PIN_LENGTH}
          aria-label={t("spend.card.settings.cardPin")}
          value={pin}
          wrong={!!failure}
          onChange={(typed) => {
            setPin(typed);
            setFailure(undefined);
          }}
        />
        {!!failure && (
          <SpokenText type="Body/SM/Regular" className="text-center text-error-700">
            {failure}
          </SpokenText>
        )}
      </View>
    </CardPage>
  );
}

export function SetPinSuccessScreen() {
  const { t } = useTranslation("spend.card.settings");
  return (
    <SuccessPage
      title={t("setPinSuccessTitle")}
      text={t("setPinSuccessDescription")}
      onClose={() => router.dismissTo("/card/settings")}
    />
  );
}
