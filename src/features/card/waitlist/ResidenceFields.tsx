import { useState } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { ChoiceBox } from "../widgets/Field";
import { OptionPicker, type PickerOption } from "../widgets/OptionPicker";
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
  const lists = useCountriesAndNationalities().data;
  return (
    <View className="gap-4">
      <PickerField
        name="country"
        entries={lists?.countries}
        selected={residence.country}
        onSelect={residence.setCountry}
      />
      <PickerField
        name="nationality"
        entries={lists?.nationalities}
        selected={residence.nationality}
        onSelect={residence.setNationality}
      />
    </View>
  );
}

interface PickerFieldProps {
  name: "country" | "nationality";
  entries: Country[] | undefined;
  selected: PickerOption | undefined;
  onSelect: (option: PickerOption) => void;
}

function PickerField({ name, entries = [], selected, onSelect }: PickerFieldProps) {
  const { t } = useTranslation("cardWaitlist");
  const [isOpen, setOpen] = useState(false);
  return (
    <View>
      <ChoiceBox
        label={t(`${name}Label`)}
        value={selected?.label}
        placeholder={t(`${name}Placeholder`)}
        onPress={() => setOpen(true)}
      />
      <OptionPicker
        visible={isOpen}
        title={t(`${name}ModalTitle`)}
        options={entries.map((entry) => ({ label: entry.name, value: entry.code }))}
        selected={selected}
        onSelect={onSelect}
        onClose={() => setOpen(false)}
      />
    </View>
  );
}
