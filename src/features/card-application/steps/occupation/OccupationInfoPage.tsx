import { useMemo, useState } from "react";
import { View } from "react-native";
import { logger } from "@/core/logger";
import {
  useCardApplication,
  useUpdateCardApplication,
} from "@/features/card/applicationRecord/queries";
import { pageAfter } from "@/features/card/applicationRecord/steps";
import { MainButton } from "@/features/card/widgets/MainButton";
import { PickerField } from "@/features/card/widgets/PickerField";
import { floor } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import { useAdvance } from "@/ui/useAdvance";
import { StepPage } from "../../flow/StepPage";
import { TextField } from "../../flow/TextField";
import { cardPurposes, getCardPurposeById, monthlySpendOptions } from "./options";
import { useOccupationCodes } from "./queries";
import { formatSalary, parseSalary, problemWith } from "./rules";

const log = logger.child({ screen: "OccupationInfoPage" });

const purposes = cardPurposes.map(({ id, label }) => ({ value: id, label }));
const volumes = monthlySpendOptions.map(({ label }) => ({ value: label, label }));

export function OccupationInfoPage() {
  const { t } = useTranslation("cardApplication.occupationInfo");
  const { t: common } = useTranslation("common");
  const saved = useCardApplication().data;
  const { mutateAsync: save, isPending } = useUpdateCardApplication({
    onError: (error) => log.error("Error saving draft", error),
  });
  const advance = useAdvance();

  const { occupationCodes, isLoading } = useOccupationCodes();
  const occupations = useMemo(
    () => occupationCodes.map(({ code, name }) => ({ value: code, label: name, detail: code })),
    [occupationCodes],
  );

  const [chosen, setChosen] = useState<string>();
  const occupation = chosen ?? occupationCodes.find(({ code }) => code === saved?.occupation)?.code;
  const [salary, setSalary] = useState(String(saved?.annualSalary ?? ""));
  const [accountPurpose, setPurpose] = useState(
    getCardPurposeById(saved?.accountPurpose ?? "")?.id,
  );
  const [expectedMonthlyVolume, setVolume] = useState(
    volumes.find(({ value }) => value === saved?.expectedMonthlyVolume)?.value,
  );
  const choices = { occupation, accountPurpose, expectedMonthlyVolume };

  async function handleContinue() {
    const problem = problemWith({ ...choices, salary });
    if (problem) return toast.error(t(`validation.${problem}`));
    const annualSalary = floor(parseSalary(salary)!, 0);
    try {
      await save({ ...choices, annualSalary, commitToVevozavo: false });
      toast.success(t("success.saved"));
      advance(pageAfter("occupation"));
    } catch (error) {
      log.error("Form submission error", error);
      toastFailure(error, t("error.saveFailed"));
    }
  }

  return (
    <StepPage
      step="occupation"
      title={t("title")}
      description={t("description")}
      action={
        <MainButton
          label={common("Continue")}
          disabled={!occupation || !salary || !accountPurpose || !expectedMonthlyVolume}
          loading={isPending}
          onPress={handleContinue}
        />
      }
    >
      <View className="gap-4">
        <PickerField
          label={t("occupation")}
          placeholder={common("pleaseSelect")}
          title={t("selectOccupation")}
          options={occupations}
          loadingText={isLoading ? t("loadingOccupations") : undefined}
          value={occupation}
          onSelect={({ value }) => setChosen(value)}
        />
        <TextField
          label={t("annualSalary")}
          placeholder={t("annualSalaryPlaceholder")}
          keyboardType="number-pad"
          value={salary}
          onChangeText={(text) => setSalary((shown) => formatSalary(text, shown))}
        />
        <PickerField
          label={t("cardPurpose")}
          placeholder={common("pleaseSelect")}
          title={t("selectCardPurpose")}
          options={purposes}
          value={accountPurpose}
          onSelect={({ value }) => setPurpose(value)}
        />
        <PickerField
          label={t("monthlySpend")}
          placeholder={common("pleaseSelect")}
          title={t("selectMonthlySpend")}
          options={volumes}
          value={expectedMonthlyVolume}
          onSelect={({ value }) => setVolume(value)}
        />
      </View>
    </StepPage>
  );
}
