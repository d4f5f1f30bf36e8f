import { useState } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import type { FridayDrawEntrySourceType } from "@/features/fridaydraw/model";
import { Button } from "@/ui/Button";
import { IcClose } from "@/ui/icons/icClose";
import { Text } from "@/ui/Text";
import { AddButton, SelectField, TextField, type TextFieldProps } from "../kit/fields";
import { IconAction, Note, Panel } from "../kit/layout";
import { StatusBadge } from "../kit/StatusBadge";
import { useShowCampaignSelector } from "./campaignSelector";
import {
  ALL_ENTRY_SOURCE_TYPES,
  fieldsOf,
  piecesOf,
  SAMPLE_ONRAMPER_TOKENS,
  type EntrySourceEdit,
  type SourceField,
} from "./entrySources";
import { useSiblingCampaigns, type Sibling } from "./queries";

const whole = (label: string, placeholder = "") =>
  ({ label, placeholder, keyboardType: "numeric" }) as const;
const decimal = (label: string, placeholder: string) =>
  ({ label, placeholder, keyboardType: "decimal-pad" }) as const;

const inputs: Record<SourceField, TextFieldProps> = {
  rewardEntries: whole("Reward Entries"),
  rewardEntriesByDay: { label: "Entries by Day (comma-separated)", placeholder: "1,1,1,1,1,1,1" },
  maxRewardableCount: whole("Max Rewardable Count (invitee limit)", "3"),
  extraEntiresWhenReachMax: whole("Extra Entries When Reach Max", "70"),
  potentialEntiresForInvitee: whole("Potential Entries For Invitee (on join)", "10"),
  tweetUrl: { label: "Tweet URL", placeholder: "https://x.com/..." },
  template: {
    label: "Quote Text (supports {{invite_link}} placeholder)",
    placeholder: "Tweet text template...",
    multiline: true,
  },
  ambassadorCampaignId: {
    label: "Source Ambassador Daverizuz Campaign ID",
    placeholder: "ambassador-campaign-xxx",
  },
  campaignId: { label: "Source Campaign ID", placeholder: "campaign-xxx" },
  campaignIds: {
    label: "Source Campaign IDs (comma-separated)",
    placeholder: "campaign-1, campaign-2",
  },
  minimumSpendCents: whole("Minimum Spend (cents, 0 = no minimum)", "500"),
  minSwapValue: decimal("Min Swap Value (USD, 0 = no minimum)", "2.0"),
  acceptedOnramperTokens: {
    label: "Accepted Tokens (JSON array)",
    placeholder: SAMPLE_ONRAMPER_TOKENS,
    multiline: true,
  },
  minAvgAccountValueOfLast3Days: decimal("Min Avg Account Value (USD, last 3 days)", "100"),
};

interface EntrySourceCardProps {
  source: EntrySourceEdit;
  campaign: Sibling;
  onChange: (source: EntrySourceEdit) => void;
  onRemove: () => void;
}

export function EditableEntrySourceCard({
  source,
  campaign,
  onChange,
  onRemove,
}: EntrySourceCardProps) {
  const { sourceType } = source;

  function inputOf(field: SourceField) {
    const input = {
      ...inputs[field],
      value: source[field],
      onChangeText: (text: string) => onChange({ ...source, [field]: text }),
    };
    if (field === "rewardEntries" && sourceType === "INVITE")
      input.label = "Help Entries (per assist)";
    if (field !== "campaignId" && field !== "campaignIds")
      return <TextField key={field} {...input} />;
    return (
      <CampaignIdField
        key={field}
        {...input}
        campaign={campaign}
        multiSelect={field === "campaignIds"}
      />
    );
  }

  return (
    <Panel>
      <View className="flex-row items-center justify-between">
        <StatusBadge status={sourceType} tone="primary" />
        <IconAction icon={IcClose} label={`Remove ${sourceType}`} onPress={onRemove} />
      </View>
      {fieldsOf(sourceType).map(inputOf)}
      {sourceType === "AMBASSADOR_DAVERIZUZ" && (
        <Note>
          Source campaign must have a single FRIDAY_DRAW_ENTRIES_AWARD prize tier with a positive
          reward amount.
        </Note>
      )}
    </Panel>
  );
}

interface CampaignIdFieldProps extends TextFieldProps {
  campaign: Sibling;
  multiSelect: boolean;
  value: string;
  onChangeText: (text: string) => void;
}

/** Ids of campaigns, chosen from the series or typed. */
function CampaignIdField({ campaign, multiSelect, ...input }: CampaignIdFieldProps) {
  const showSelector = useShowCampaignSelector(campaign);
  const siblings = useSiblingCampaigns(campaign).data;
  const { label, value, onChangeText } = input;
  const selectedIds = multiSelect ? piecesOf(value) : [value].filter(Boolean);
  // Until the series is known, nobody can tell whether the id belongs to it.
  const chosen = siblings ? siblings.find(({ id }) => id === value)?.name : value;
  const count = value ? `${selectedIds.length} campaigns selected` : "Select campaigns...";
  return (
    <View className="gap-2">
      <SelectField
        label={label}
        value={multiSelect ? count : chosen || "Select campaign..."}
        isEmpty={!value}
        onPress={() =>
          showSelector({
            multiSelect,
            selectedIds,
            onSelect: (ids) => onChangeText(ids.join(", ")),
          })
        }
      />
      <TextField {...input} hideLabel />
    </View>
  );
}

interface PickerProps {
  existingTypes: FridayDrawEntrySourceType[];
  onSelect: (type: FridayDrawEntrySourceType) => void;
}

export function AddEntrySourcePicker({ existingTypes, onSelect }: PickerProps) {
  const [isOpen, setOpen] = useState(false);
  if (!isOpen) return <AddButton label="Add Entry Source" onPress={() => setOpen(true)} />;
  return (
    <Panel title="Select source type:">
      <View className="flex-row flex-wrap gap-2">
        {ALL_ENTRY_SOURCE_TYPES.map((type) => (
          <Button
            key={type}
            variant="outline"
            size="sm"
            className={cn("rounded-full px-3", existingTypes.includes(type) && "opacity-60")}
            onPress={() => {
              onSelect(type);
              setOpen(false);
            }}
          >
            <Text className="text-xs">{existingTypes.includes(type) ? `${type} +` : type}</Text>
          </Button>
        ))}
      </View>
      <Button variant="ghost" size="sm" onPress={() => setOpen(false)}>
        <Text>Cancel</Text>
      </Button>
    </Panel>
  );
}
