import type { ReactNode } from "react";
import { div, formatUsdValueOrPlaceholder, handleAmountInputChange } from "@/i18n/format";
import { Button } from "@/ui/Button";
import { IcClose } from "@/ui/icons/icClose";
import { Text } from "@/ui/Text";
import { BasicInformation, ShareSection } from "../campaigns/campaignFields";
import { itemControls } from "../campaigns/drafts";
import type { PrizeTokenInfo } from "../campaigns/prizeAmount";
import { TextField } from "../kit/fields";
import { I18nNameGroup } from "../kit/i18nInputs";
import { IconAction, Note, Panel, Section } from "../kit/layout";
import {
  ALL_ENTRY_SOURCE_TYPES,
  FIRST_SPEND,
  makeDefaultEntrySource,
  type ExclusiveCampaignFormValues,
  type ExclusiveEntrySourceEdit as Source,
} from "./form";
import { minimumSpendUsdInputToCents } from "./payload";
import { PrizeTiersSection } from "./PrizeTiersSection";

interface FormProps {
  form: ExclusiveCampaignFormValues;
  onChange: (change: Partial<ExclusiveCampaignFormValues>) => void;
  readOnly: boolean;
  prizeToken: PrizeTokenInfo | null;
  vaultSection?: ReactNode;
}

export function ExclusiveDaverizuzCampaignForm({
  form,
  onChange,
  readOnly,
  prizeToken,
  vaultSection,
}: FormProps) {
  const editable = !readOnly;
  return (
    <>
      <BasicInformation
        values={form}
        onChange={onChange}
        editable={editable}
        namePlaceholder="Campaign name"
      >
        <I18nNameGroup
          label="Display name"
          hideLabel
          value={form.nameI18n}
          editable={editable}
          onChange={(nameI18n) => onChange({ nameI18n })}
        />
      </BasicInformation>
      <ShareSection
        numerator={form.ambassadorShareRatioNumerator}
        denominator={form.ambassadorShareRatioDenominator}
        editable={editable}
        onChange={(tenths) =>
          onChange({ ambassadorShareRatioNumerator: tenths, ambassadorShareRatioDenominator: "10" })
        }
      />
      {vaultSection}
      <PrizeTiersSection
        tiers={form.prizeTiers}
        editable={editable}
        prizeToken={prizeToken}
        onChange={(prizeTiers) => onChange({ prizeTiers })}
      />
      <EntrySourcesSection
        sources={form.entrySources}
        editable={editable}
        onChange={(entrySources) => onChange({ entrySources })}
      />
    </>
  );
}

interface EntrySourcesSectionProps {
  sources: Source[];
  editable: boolean;
  onChange: (sources: Source[]) => void;
}

function EntrySourcesSection({ sources, editable, onChange }: EntrySourcesSectionProps) {
  const missing = ALL_ENTRY_SOURCE_TYPES.filter(
    (type) => !sources.some(({ sourceType }) => sourceType === type),
  );
  return (
    <Section title="Entry Sources">
      {sources.map((source) => (
        <EntrySourceCard
          key={source._key}
          source={source}
          editable={editable}
          {...itemControls(sources, source, onChange)}
        />
      ))}
      {editable &&
        missing.map((type) => (
          <Button
            key={type}
            variant="outline"
            size="sm"
            className="px-2"
            onPress={() => onChange([...sources, makeDefaultEntrySource(type)])}
          >
            <Text className="text-sm">+ {type}</Text>
          </Button>
        ))}
    </Section>
  );
}

interface EntrySourceCardProps {
  source: Source;
  editable: boolean;
  onChange: (source: Source) => void;
  onRemove: () => void;
}

function EntrySourceCard({ source, editable, onChange, onRemove }: EntrySourceCardProps) {
  const { sourceType, rewardEntries, minimumSpendUsd } = source;
  const minimum = formatUsdValueOrPlaceholder(
    div(minimumSpendUsdInputToCents(minimumSpendUsd), 100),
  );
  return (
    <Panel
      title={sourceType}
      right={
        editable && <IconAction icon={IcClose} label={`Remove ${sourceType}`} onPress={onRemove} />
      }
    >
      <TextField
        label="Reward Entries"
        keyboardType="numeric"
        value={rewardEntries}
        editable={editable}
        onChangeText={(text) => onChange({ ...source, rewardEntries: text })}
      />
      {sourceType === FIRST_SPEND && (
        <>
          <TextField
            label="Minimum Spend (USD)"
            placeholder="0"
            keyboardType="decimal-pad"
            value={minimumSpendUsd}
            editable={editable}
            onChangeText={(text) =>
              onChange({
                ...source,
                minimumSpendUsd: handleAmountInputChange(text, { maxDecimals: 2 }),
              })
            }
          />
          <Note>Users must spend at least {minimum} in a single transaction.</Note>
        </>
      )}
    </Panel>
  );
}
