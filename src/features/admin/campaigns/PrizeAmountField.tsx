import { formatUsdValueOrPlaceholder, tokenToUsdValue } from "@/i18n/format";
import { Segments, TextField } from "../kit/fields";
import { Note } from "../kit/layout";
import { isBaseUnits } from "./figures";
import {
  formatRewardInputValue,
  handleInputValueChange,
  handleModeChange,
  type PrizeEdit,
} from "./prizeAmount";

/** The held amount in the unit that the input is not in. */
function hintOf({
  rewardAmount,
  rewardInputMode,
  tokenDecimals,
  tokenSymbol,
  priceUsd,
}: PrizeEdit) {
  if (!isBaseUnits(rewardAmount) || !tokenSymbol) return null;
  if (rewardInputMode === "usd")
    return `${formatRewardInputValue(rewardAmount, tokenDecimals)} ${tokenSymbol}`;
  return (
    priceUsd && formatUsdValueOrPlaceholder(tokenToUsdValue(rewardAmount, tokenDecimals, priceUsd))
  );
}

interface PrizeAmountFieldProps<Tier> {
  tier: Tier;
  onChange: (tier: Tier) => void;
  editable?: boolean;
}

/** The value of a token tier, typed in tokens or in dollars. */
export function PrizeAmountField<Tier extends PrizeEdit>({
  tier,
  onChange,
  editable = true,
}: PrizeAmountFieldProps<Tier>) {
  const isUsd = tier.rewardInputMode === "usd";
  const hint = hintOf(tier);
  return (
    <>
      <TextField
        label={`Value (${isUsd ? "USD" : "Token Amount"})`}
        placeholder={isUsd ? "USD value" : "Token amount"}
        keyboardType="decimal-pad"
        value={tier.rewardInputValue}
        editable={editable}
        onChangeText={(text) => onChange(handleInputValueChange(tier, text))}
        accessory={
          editable && (
            <Segments
              label="Unit"
              options={{ usd: "USD", token: "Token" }}
              value={tier.rewardInputMode}
              onChange={(mode) => onChange(handleModeChange(tier, mode))}
            />
          )
        }
      />
      {!!hint && <Note className="-mt-2">≈ {hint}</Note>}
    </>
  );
}
