import { View } from "react-native";
import { IcClose } from "@/ui/icons/icClose";
import { isTokenTier, type PrizeTokenInfo } from "../campaigns/prizeAmount";
import { PrizeAmountField } from "../campaigns/PrizeAmountField";
import { Field, Segments, TextField } from "../kit/fields";
import { I18nNameGroup } from "../kit/i18nInputs";
import { IconAction, Note, Panel } from "../kit/layout";
import { changeRewardType, type PrizeTierEdit } from "./form";

interface PrizeTierCardProps {
  title: string;
  tier: PrizeTierEdit;
  /** The token that the tier takes when it becomes a token tier. */
  token: PrizeTokenInfo | null;
  onChange: (tier: PrizeTierEdit) => void;
  onRemove: () => void;
}

export function EditablePrizeTierCard({
  title,
  tier,
  token,
  onChange,
  onRemove,
}: PrizeTierCardProps) {
  const bind = (field: "name" | "winners" | "entriesAward" | "rewardAmount") => ({
    value: tier[field],
    onChangeText: (text: string) => onChange({ ...tier, [field]: text }),
  });
  const tokenFacts = tier.tokenSymbol && ` (${tier.tokenSymbol}, ${tier.tokenDecimals} decimals)`;
  const isEntries = tier.rewardAssetType === "ENTRIES_AWARD";

  return (
    <Panel
      title={title}
      right={<IconAction icon={IcClose} label={`Remove ${title}`} onPress={onRemove} />}
    >
      <View className="flex-row gap-2">
        <View className="flex-1">
          <TextField label="Name (default)" placeholder="Prize name" {...bind("name")} />
        </View>
        <View className="w-20">
          <TextField label="Winners" keyboardType="numeric" {...bind("winners")} />
        </View>
      </View>
      <I18nNameGroup
        label={`${title} name`}
        hideLabel
        value={tier.nameI18n}
        onChange={(nameI18n) => onChange({ ...tier, nameI18n })}
      />
      <Field label="Reward Type">
        <Segments
          label="Reward Type"
          options={{ TOKEN: "TOKEN", POINTS: "POINTS", ENTRIES_AWARD: "ENTRIES_AWARD" }}
          value={tier.rewardAssetType}
          onChange={(type) => onChange(changeRewardType(tier, type, token))}
        />
      </Field>
      {isTokenTier(tier) ? (
        <>
          <PrizeAmountField tier={tier} onChange={onChange} />
          <TextField
            label={`Token Address${tokenFacts}`}
            value={tier.rewardTokenAddress || "Not set"}
            editable={false}
          />
        </>
      ) : (
        <TextField
          label={isEntries ? "Entries Award" : "Value"}
          keyboardType="numeric"
          {...bind(isEntries ? "entriesAward" : "rewardAmount")}
        />
      )}
      {isEntries && (
        <Note>
          Winners can use them only in a weekly draw whose entry source PRIZE names this draw.
        </Note>
      )}
    </Panel>
  );
}
