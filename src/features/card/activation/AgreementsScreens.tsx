import { Fragment, useState } from "react";
import { View } from "react-native";
import { APP_SITE_URL, ISSUER_PRIVACY_URL } from "@/core/constants";
import { logger } from "@/core/logger";
import { useTranslation, type TextKey } from "@/i18n/i18n";
import { gapBetween, joinTexts } from "@/i18n/joinTexts";
import { ThemedText } from "@/ui/ThemedText";
import { Tick } from "@/ui/Tick";
import { toast } from "@/ui/toast/toast";
import { useAdvance } from "@/ui/useAdvance";
import { useActivateCard } from "../data/mutations";
import { CardPage } from "../widgets/CardPage";
import { MainButton } from "../widgets/MainButton";
import { TextLink } from "../widgets/TextLink";

const log = logger.child({ screen: "CardAgreements" });

const FIRST_LIMIT_CENTS = 50_000;

/** The parts of one sentence; a part with an address is a link. */
type Sentence = [text: TextKey, url?: string][];

const iAccept: Sentence[number] = ["cardActivation.agreements.iAcceptThe"];

const agreementsFor = (isUS: boolean): Record<string, Sentence> => ({
  eSignConsent: [
    iAccept,
    ["cardActivation.agreements.eSignConsent", `${APP_SITE_URL}/e-sign-consent`],
  ],
  ...(isUS && {
    openingPrivacy: [
      iAccept,
      [
        "cardActivation.agreementsUS.accountOpeningPrivacyNotice",
        `${APP_SITE_URL}/account-opening-privacy-notice`,
      ],
    ],
  }),
  partnerTerms: [
    iAccept,
    isUS
      ? ["cardActivation.agreementsUS.partnerCardTerms", `${APP_SITE_URL}/card-terms-us`]
      : ["cardActivation.agreements.partnerCardTerms", `${APP_SITE_URL}/card-terms-international`],
    ["cardActivation.agreements.andThe"],
    ["cardActivation.agreements.partnerPrivacyPolicy", ISSUER_PRIVACY_URL],
  ],
  certification: [["cardActivation.agreements.certification"]],
  noSolicitation: [["cardActivation.agreements.noSolicitation"]],
});

function Agreements({ isUS }: { isUS: boolean }) {
  const { t } = useTranslation();
  const { mutateAsync, isPending } = useActivateCard();
  const advance = useAdvance();
  const [accepted, setAccepted] = useState<Record<string, boolean>>({});
  const agreements = Object.entries(agreementsFor(isUS));

  async function activate() {
    log.info(isUS ? "Agreements accepted (US):" : "Agreements accepted:", accepted);
    try {
      // The callbacks of `mutate` would stay silent for a user who has left the screen.
      await mutateAsync({ limitValue: FIRST_LIMIT_CENTS });
    } catch {
      return; // The activation has told the user.
    }
    const isShown = advance("/card-activation/activation-success");
    if (!isShown) toast.success(t("cardActivation.activationSuccess.congratulations"));
  }

  return (
    <CardPage
      title={t(isUS ? "cardActivation.agreementsUS.title" : "cardActivation.agreements.title")}
      description={t("cardActivation.agreements.description")}
      action={
        <MainButton
          label={t("cardActivation.agreements.buttons.continue")}
          disabled={!agreements.every(([name]) => accepted[name])}
          loading={isPending}
          onPress={activate}
        />
      }
    >
      <View className="gap-6">
        {agreements.map(([name, sentence]) => (
          <View key={name} className="flex-row gap-3">
            <Tick
              label={joinTexts(sentence.map(([text]) => t(text)))}
              checked={!!accepted[name]}
              onToggle={() => setAccepted((before) => ({ ...before, [name]: !before[name] }))}
            />
            <ThemedText type="Body/SM/Regular" className="flex-1 leading-6 text-neutral-700">
              {sentence.map(([text, url], index) => (
                <Fragment key={text}>
                  {index > 0 && gapBetween(t(sentence[index - 1]![0]), t(text))}
                  {url ? <TextLink url={url}>{t(text)}</TextLink> : t(text)}
                </Fragment>
              ))}
            </ThemedText>
          </View>
        ))}
      </View>
    </CardPage>
  );
}

export const CardAgreements = () => <Agreements isUS={false} />;
export const CardAgreementsUS = () => <Agreements isUS />;
