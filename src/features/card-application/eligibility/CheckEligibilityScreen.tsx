import { router } from "expo-router";
import { logger } from "@/core/logger";
import { useNotAllowedCountries } from "@/features/card/applicationRecord/queries";
import { pageAfter } from "@/features/card/applicationRecord/steps";
import { ResidenceFields, useResidence } from "@/features/card/waitlist/ResidenceFields";
import { MainButton } from "@/features/card/widgets/MainButton";
import { useTranslation } from "@/i18n/i18n";
import { GoBackButton } from "@/ui/GoBackButton";
import { StepPage } from "../flow/StepPage";

const log = logger.child({ screen: "CardApplicationCheckEligibilityScreen" });

export function CardApplicationCheckEligibilityScreen() {
  const { t } = useTranslation();
  // Without the list nobody is held back: the card platform checks the country again.
  const notAllowed = useNotAllowedCountries().data?.countries ?? [];
  const residence = useResidence();
  const { country, nationality } = residence;

  function handleContinue() {
    if (!country || !nationality) return;
    const isEligible = !notAllowed.includes(country.value.toUpperCase());
    log.info("KYC eligibility check", {
      countryCode: country.value,
      countryLabel: country.label,
      nationalityCode: nationality.value,
      isEligible,
    });
    router.push({
      pathname: isEligible ? pageAfter("eligibility") : "/card-application/join-waitlist",
      params: { country: country.value, nationality: nationality.value },
    });
  }

  return (
    <StepPage
      back={<GoBackButton />}
      title={t("cardApplication.checkEligibility.title")}
      description={t("cardApplication.checkEligibility.description")}
      action={
        <MainButton
          label={t("common.Continue")}
          disabled={!country || !nationality}
          onPress={handleContinue}
        />
      }
    >
      <ResidenceFields {...residence} />
    </StepPage>
  );
}
