import { useState } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import type { PickerOption } from "../widgets/OptionPicker";
import { PickerField } from "../widgets/PickerField";
import { useCountriesAndNationalities } from "./queries";
import type { Country } from "./service";

/** The two choices of `ResidenceFields`. */
export function useResidence() {
  const [country, setCountry] = useState<PickerOption>();
  const [nationality, setNationality] = useState<PickerOption>();
  return { country, setCountry, nationality, setNationality };
}

/** Asks for the country of residence and the nationality. */
export function ResidenceFields(residence: ReturnType<typeof useResidence>) {
  const { data: lists, isError, refetch } = useCountriesAndNationalities();
  const onRetry = !lists && isError ? refetch : undefined;
  return (
    <View className="gap-4">
      <CountryField
        name="country"
        entries={lists?.countries}
        onRetry={onRetry}
        selected={residence.country}
        onSelect={residence.setCountry}
      />
      <CountryField
        name="nationality"
        entries={lists?.nationalities}
        onRetry={onRetry}
        selected={residence.nationality}
        onSelect={residence.setNationality}
      />
    </View>
  );
}

interface CountryFieldProps {
  name: "country" | "nationality";
  entries: Country[] | undefined;
  onRetry: (() => unknown) | undefined;
  selected: PickerOption | undefined;
  onSelect: (option: PickerOption) => void;
}

function CountryField({ name, entries, onRetry, selected, onSelect }: CountryFieldProps) {
  const { t } = useTranslation("cardWaitlist");
  const { t: controls } = useTranslation("controls");
  return (
    <PickerField
      label={t(`${name}Label`)}
      placeholder={t(`${name}Placeholder`)}
      title={t(`${name}ModalTitle`)}
      options={entries?.map((entry) => ({ label: entry.name, value: entry.code })) ?? []}
      loadingText={entries || onRetry ? undefined : controls("loading")}
      onRetry={onRetry}
      value={selected?.value}
      onSelect={onSelect}
    />
  );
}
