import { View } from "react-native";
import { formatTokenAmount, formatUsdValueOrPlaceholder, tokenToUsdValue } from "@/i18n/format";
import { CopyButton } from "@/ui/CopyButton";
import { Refresh } from "@/ui/icons/refresh";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { useMultiChainBalance } from "@/wallet/balances/multiChainBalance";
import { IconAction, InfoRow, Note, Panel, Section } from "../kit/layout";
import { getVaultAssetSymbolsForChain, type VaultSelection } from "./selection";
import { TokenField } from "./TokenField";
import { TransferBox } from "./TransferBox";
import { poolOf, type PoolPrize, type Vault, type VaultAccount } from "./vault";

const variants = {
  exclusive: {
    heading: "Vault Funding",
    showsChain: true,
    Holdings: VaultAssets,
    hidesUnusable: true,
  },
  friday: { heading: "Vault", showsChain: false, Holdings: VaultBalance, hidesUnusable: false },
};

interface VaultSectionProps {
  variant: keyof typeof variants;
  vault: Vault;
  prizes: PoolPrize[];
  /** Replaces the selected token's sum in the "Prize Pool" line. */
  poolText?: string | undefined;
  onTokenChange: (selection: VaultSelection) => void;
}

const withDollars = (amount: string, symbol: string, dollars: string | null) =>
  `${amount} ${symbol}${dollars === null ? "" : ` (${formatUsdValueOrPlaceholder(dollars)})`}`;

/** Shows a campaign's vaults, and funds them from the administrator's own wallet. */
export function VaultSection({
  variant,
  vault,
  prizes,
  poolText,
  onTokenChange,
}: VaultSectionProps) {
  const { heading, showsChain, Holdings, hidesUnusable } = variants[variant];
  const { token, selection } = vault;
  const units = poolOf(prizes, token);
  const pool = token && units > 0n ? formatTokenAmount(units, token.decimals) : undefined;
  const poolLine =
    poolText ??
    (token &&
      pool &&
      withDollars(
        pool,
        selection.selectedSymbol,
        tokenToUsdValue(units, token.decimals, token.priceUsd),
      ));

  return (
    <Section title={heading}>
      {vault.accounts.map((account, index) => (
        <VaultAddressCard key={index} {...account} />
      ))}
      <TokenField
        options={vault.tokens.options}
        selection={selection}
        showsChain={showsChain}
        onChange={onTokenChange}
      />
      <Holdings vault={vault} />
      {!!poolLine && <InfoRow label="Prize Pool" value={poolLine} wraps />}
      <TransferBox vault={vault} pool={pool} hidesUnusable={hidesUnusable} />
    </Section>
  );
}

const VaultAddressCard = ({ chain, address }: VaultAccount) => (
  <Panel className="flex-row items-center py-3">
    <View className="flex-1 gap-0.5">
      <Note>{chain}</Note>
      <ThemedText
        type="Body/SM/Regular"
        numberOfLines={1}
        ellipsizeMode="middle"
        className="text-neutral-900"
      >
        {address}
      </ThemedText>
    </View>
    <CopyButton text={address} className="bg-neutral-900 px-2" />
  </Panel>
);

/** Goes on reading, because a colleague may fund the vault while this page is open. */
const useVaultBalance = ({ targetAddress, selection }: Vault, tokenAddress: string | undefined) =>
  useMultiChainBalance(tokenAddress, targetAddress, {
    chainId: selection.selectedChainId,
    refetchInterval: 30_000,
  });

function VaultBalance({ vault }: { vault: Vault }) {
  const { data, isLoading, refetch } = useVaultBalance(vault, vault.token?.tokenAddress);
  const text = data
    ? withDollars(data.formattedBalance, vault.selection.selectedSymbol, data.balanceUsd)
    : "--";
  return (
    <InfoRow label="Vault Balance" value={isLoading ? "" : text} wraps>
      {isLoading && <Spinner size={16} />}
      <IconAction icon={Refresh} label="Refresh vault balance" onPress={() => refetch()} />
    </InfoRow>
  );
}

function VaultAssets({ vault }: { vault: Vault }) {
  const { tokens, selection } = vault;
  const assets = getVaultAssetSymbolsForChain(tokens.options, selection.selectedChainId).flatMap(
    (symbol) => tokens.find(selection.selectedChainId, { symbol }) ?? [],
  );
  if (assets.length === 0) return null;
  return (
    <>
      <Note>Vault Assets</Note>
      {assets.map(({ tokenAddress, symbol }) => (
        <VaultAssetBalanceRow
          key={tokenAddress}
          vault={vault}
          tokenAddress={tokenAddress}
          symbol={symbol}
        />
      ))}
    </>
  );
}

function VaultAssetBalanceRow({
  vault,
  tokenAddress,
  symbol,
}: {
  vault: Vault;
  tokenAddress: string;
  symbol: string;
}) {
  const { data, isLoading } = useVaultBalance(vault, tokenAddress);
  if (data && !data.balance) return null;
  return (
    <InfoRow
      label={symbol}
      value={
        data ? withDollars(data.formattedBalance, symbol, data.balanceUsd) : isLoading ? "" : "--"
      }
      wraps
    >
      {isLoading && <Spinner size={16} />}
    </InfoRow>
  );
}
