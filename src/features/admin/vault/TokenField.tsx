import type { TokenOption } from "@/features/transfers/tokens/tokenOptions";
import { useShowTokenSelector } from "@/features/transfers/tokens/useShowTokenSelector";
import { getChainConfig } from "@/wallet/chains";
import { SelectField } from "../kit/fields";
import type { VaultSelection } from "./selection";

interface TokenFieldProps {
  options: TokenOption[];
  selection: VaultSelection;
  showsChain?: boolean;
  onChange: (selection: VaultSelection) => void;
}

export function TokenField({ options, selection, showsChain = true, onChange }: TokenFieldProps) {
  const showSelector = useShowTokenSelector({
    options,
    selectedTokenId: selection.selectedTokenId,
    // The option "usd" already carries the chain on which the wallet holds more.
    onSelect: (selectedTokenId, selectedChainId, selectedSymbol) =>
      onChange({ selectedTokenId, selectedChainId, selectedSymbol }),
  });
  const option = options.find(({ id }) => id === selection.selectedTokenId) ?? options[0];
  const name = option?.displayName ?? selection.selectedSymbol;
  const chain = showsChain && getChainConfig(selection.selectedChainId)?.name;
  return (
    <SelectField
      label="Prize Token"
      hideLabel
      value={chain ? `${name} on ${chain}` : name}
      onPress={showSelector}
    />
  );
}
