import type { ReactNode } from "react";
import { View } from "react-native";
import { useScreenSize } from "@/device/screenSize";
import {
  normalizeShareRatioToPercent,
  shareRatioPercentageOptions,
} from "@/features/fridaydraw/invite/shareRatio";
import { useShowTimezoneSelector } from "@/features/fridaydraw/time/timezoneSelector";
import { DateTimeField } from "../kit/DateTimeField";
import { SelectField, TextField } from "../kit/fields";
import { Columns, Note, Section } from "../kit/layout";
import { useChoose } from "../kit/useChoose";
import type { Basics, Schedule } from "./drafts";

interface FieldsProps<Values> {
  values: Values;
  onChange: (change: Partial<Values>) => void;
  editable?: boolean | undefined;
}

interface ScheduleFieldsProps extends FieldsProps<Schedule> {
  /** The word at the end of the zone's field, and of the times' fields. */
  zoneHint: string;
  timeHint?: string;
  /** Follows the zone. */
  children?: ReactNode;
}

/** The narrowest screen, in points, on which two time fields fit side by side. */
const TWO_COLUMNS_FROM = 380;

const Stacked = ({ children }: { children: ReactNode }) => (
  <View className="gap-3">{children}</View>
);

export function ScheduleFields({
  values,
  onChange,
  editable,
  zoneHint,
  timeHint,
  children,
}: ScheduleFieldsProps) {
  const showTimezoneSelector = useShowTimezoneSelector();
  const Pair = useScreenSize().width < TWO_COLUMNS_FROM ? Stacked : Columns;
  const time = { timeZone: values.timezone, editable, hint: timeHint };

  return (
    <>
      <SelectField
        label="Timezone"
        value={values.timezone}
        hint={zoneHint}
        editable={editable}
        onPress={() =>
          showTimezoneSelector({
            selected: values.timezone,
            onSelect: (timezone) => onChange({ timezone }),
          })
        }
      />
      {children}
      <Pair>
        <DateTimeField
          {...time}
          label="Start Time"
          value={values.startAt}
          onChange={(startAt) => onChange({ startAt })}
        />
        <DateTimeField
          {...time}
          label="End Time"
          value={values.endAt}
          onChange={(endAt) => onChange({ endAt })}
        />
      </Pair>
      <Note>Start and end time uses the selected timezone.</Note>
    </>
  );
}

/** The first section of a campaign's form. `children` follows the name. */
export function BasicInformation({
  values,
  onChange,
  editable = true,
  namePlaceholder = "Enter campaign name",
  children,
}: FieldsProps<Basics> & { namePlaceholder?: string; children?: ReactNode }) {
  return (
    <Section title="Basic Information">
      <TextField
        label="Campaign Name"
        placeholder={namePlaceholder}
        value={values.name}
        editable={editable}
        onChangeText={(name) => onChange({ name })}
      />
      {children}
      <ScheduleFields values={values} onChange={onChange} editable={editable} zoneHint="Select">
        <TextField
          label="Random Seed"
          placeholder="seed-xxx"
          value={values.seed}
          editable={editable}
          onChangeText={(seed) => onChange({ seed })}
        />
      </ScheduleFields>
    </Section>
  );
}

interface ShareSectionProps {
  numerator: string;
  denominator: string | number;
  caption?: string;
  editable: boolean;
  /** Receives the chosen number of tenths. */
  onChange: (numerator: string) => void;
}

export function ShareSection({
  numerator,
  denominator,
  caption,
  editable,
  onChange,
}: ShareSectionProps) {
  const choose = useChoose();
  return (
    <Section title="Ambassador Share Bonus">
      {!!caption && <Note>{caption}</Note>}
      <SelectField
        label="Percentage"
        hideLabel={!!caption}
        value={`${normalizeShareRatioToPercent(Number(numerator), Number(denominator))}%`}
        editable={editable}
        onPress={() => choose(shareRatioPercentageOptions(), (index) => onChange(String(index)))}
      />
    </Section>
  );
}

export const DefaultsNote = () => (
  <Note>
    Default entry sources and prize tiers will be created. Details can be adjusted via campaign
    detail page.
  </Note>
);
