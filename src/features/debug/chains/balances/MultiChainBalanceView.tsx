import { Portal } from "@rn-primitives/portal";
import { useId, useState } from "react";
import { View } from "react-native";
import type { KeyState } from "@/core/keys/keyService";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import { Pressable } from "@/ui/Pressable";
import { Spinner } from "@/ui/Spinner";
import { useWalletAddresses } from "@/wallet/addresses";
import type { AssetBalance } from "@/wallet/balances/holding";
import { useMultiChainBalance } from "@/wallet/balances/multiChainBalance";
import { getAvailableChains } from "@/wallet/chains";
import { OpenPaymentNotice } from "@/wallet/payments/OpenPaymentNotice";
import { useTokenSupported } from "@/wallet/tokens/registry";
import { failureText } from "../../failure";
import { Hint, Label, Line, Note, Section, Spread } from "../../widgets";
import { chainName, planRows, type BalanceRowSpec } from "./rows";
import { WITHDRAW_FLOW } from "./withdraw";
import { WithdrawModal } from "./WithdrawModal";

interface MultiChainBalanceViewProps {
  evmAddress?: string;
  solanaAddress?: string;
  debug?: boolean;
}

/** Why there is no address. */
const missingOwners: Record<KeyState["walletsState"], string> = {
  loading: "Loading wallet addresses...",
  failed: "The wallet addresses can't be read at the moment",
  empty: "No wallet addresses provided",
  ready: "No wallet addresses provided",
};

const ownerLine = (name: string, owner: string | undefined, override: string | undefined) =>
  `${name}: ${owner ?? "Not connected"} (${override ? "override" : "Turnkey"})`;

export function MultiChainBalanceView({
  evmAddress,
  solanaAddress,
  debug = false,
}: MultiChainBalanceViewProps) {
  const own = useWalletAddresses();
  const { walletsState } = useKeyState();
  const { tokenRegistry, isError } = useTokenSupported();
  const [chosen, setChosen] = useState<AssetBalance>();
  const portal = useId();

  const owners = { EVM: evmAddress ?? own.evmAddress, SOLANA: solanaAddress ?? own.solanaAddress };
  if (!owners.EVM && !owners.SOLANA) return <Note lines={[missingOwners[walletsState]]} />;
  const rows = planRows(tokenRegistry, owners);
  const chainIds = getAvailableChains().map(({ id }) => id);

  return (
    <Section title="Multi-Chain Balances (POC)">
      {debug && (
        <Note
          lines={[
            ownerLine("EVM", owners.EVM, evmAddress),
            ownerLine("Solana", owners.SOLANA, solanaAddress),
            `Available chains: ${chainIds.join(", ") || "None"}`,
          ]}
        />
      )}
      <OpenPaymentNotice flow={WITHDRAW_FLOW} />
      <Hint>Tap a row to withdraw</Hint>
      {rows.map((row) => (
        <BalanceRow key={`${row.chainId} ${row.tokenAddress}`} row={row} onPress={setChosen} />
      ))}
      {isError && <Line>The list of tokens can't be read at the moment</Line>}
      {rows.length === 0 && <Line>No chains available for current environment</Line>}
      <Portal name={portal}>
        <WithdrawModal balance={chosen} onClose={() => setChosen(undefined)} />
      </Portal>
    </Section>
  );
}

function BalanceRow({
  row: { chainId, tokenAddress, userAddress, label },
  onPress,
}: {
  row: BalanceRowSpec;
  onPress: (balance: AssetBalance) => void;
}) {
  const { data, isError, error } = useMultiChainBalance(tokenAddress, userAddress, { chainId });
  const chain = chainName(chainId);
  if (!data) {
    return (
      <View className="min-h-11 justify-center">
        <Spread>
          <View>
            <Label>{label}</Label>
            <Hint>{chain}</Hint>
          </View>
          {isError ? (
            <Line numberOfLines={3} className="text-error-700">
              Error: {failureText(error)}
            </Line>
          ) : (
            <Spinner size={16} />
          )}
        </Spread>
      </View>
    );
  }
  return (
    <Pressable
      role="button"
      className="min-h-11 justify-center active:opacity-60"
      onPress={() => onPress(data)}
    >
      <Spread>
        <View>
          <Label>{data.symbol}</Label>
          <Hint>{`${chain} (${data.networkType})`}</Hint>
        </View>
        <View className="shrink items-end">
          <Label>{data.formattedBalance}</Label>
          {!!data.balanceUsd && <Hint>${data.balanceUsd}</Hint>}
        </View>
      </Spread>
    </Pressable>
  );
}
