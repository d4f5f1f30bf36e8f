import { View } from "react-native";
import { copyToClipboard } from "@/core/clipboard";
import { truncateAddress } from "@/core/text";
import { formatTokenAmount, formatUsdValueOrPlaceholder, toBigNumber } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Copy } from "@/ui/icons/copy";
import { Pressable } from "@/ui/Pressable";
import { Separator } from "@/ui/Separator";
import { Skeleton } from "@/ui/Skeleton";
import { ThemedText } from "@/ui/ThemedText";
import { useCopiedMark } from "@/ui/useCopiedMark";
import { Action, Hint, Label, Line, Section, Spread } from "../widgets";
import type { WalletBalances } from "./useWalletBalances";
import type { VaultPosition } from "./vault";

const rounded = (units: bigint, decimals: number, places: number) =>
  toBigNumber(units).shiftedBy(-decimals).decimalPlaces(places, 4 /* half up */);

const unknown = "--";

interface WalletSummaryProps {
  walletName: string;
  /** Undefined while the account is set up. */
  scwAddress: string | undefined;
  balances: WalletBalances;
}

/** The name, the address and the totals, with which both wallet cards begin. */
export function WalletSummary({ walletName, scwAddress, balances }: WalletSummaryProps) {
  const { t } = useTranslation("walletCard");
  const { isCopied, markCopied } = useCopiedMark();

  async function copy(address: string) {
    await copyToClipboard(address);
    markCopied();
  }

  const { nativeBalance } = balances;
  const ether = nativeBalance === null ? unknown : rounded(nativeBalance, 18, 6).toFixed();

  return (
    <>
      <ThemedText type="Heading/SM/Semi-bold" numberOfLines={1} pointerEvents="none">
        {walletName || t("unnamedWallet")}
      </ThemedText>
      {scwAddress ? (
        <Pressable
          role="button"
          className="h-11 flex-row items-center gap-2 self-start"
          onPress={() => void copy(scwAddress)}
        >
          <Line>{truncateAddress(scwAddress, { prefix: 12, suffix: 6 })}</Line>
          {isCopied ? (
            <Label className="text-success-700">{t("copied")}</Label>
          ) : (
            <Copy className="size-4 text-neutral-600" />
          )}
        </Pressable>
      ) : (
        <Skeleton className="h-12" />
      )}
      <View pointerEvents="none" className="gap-3">
        {!scwAddress || balances.isLoading ? (
          <>
            <Skeleton className="h-12" />
            <Skeleton className="h-8" />
          </>
        ) : (
          <>
            <ThemedText type="Heading/LG/Semi-bold">
              {formatUsdValueOrPlaceholder(balances.totalBalanceUsd)} <Hint>{t("usd")}</Hint>
            </ThemedText>
            <Line>{`${ether} ${t("eth")}`}</Line>
          </>
        )}
      </View>
    </>
  );
}

function Buttons({ actions }: { actions: Record<string, () => void> }) {
  return (
    <View className="flex-row gap-2">
      {Object.entries(actions).map(([label, onPress]) => (
        <Action
          key={label}
          label={label}
          variant="outline"
          className="flex-1 px-0"
          onPress={onPress}
        />
      ))}
    </View>
  );
}

export function WalletInfoCard({
  onSend,
  onSign,
  onExport,
  ...summary
}: WalletSummaryProps & Record<"onSend" | "onSign" | "onExport", () => void>) {
  const { scwAddress, balances } = summary;
  return (
    <Section>
      <WalletSummary {...summary} />
      <Separator />
      <Label role="heading">Tokens</Label>
      {!scwAddress || balances.isLoading
        ? [0, 1].map((key) => <Skeleton key={key} className="h-12" />)
        : balances.tokens.map(({ address, symbol, decimals, balance, balanceUsd }) => (
            <Spread key={address}>
              <View>
                <Label>{symbol}</Label>
                <Hint>
                  {`${balance === null ? unknown : rounded(balance, decimals, 4).toFixed(4)} ${symbol}`}
                </Hint>
              </View>
              <Line>{balanceUsd === null ? unknown : `$${balanceUsd}`}</Line>
            </Spread>
          ))}
      <Buttons actions={{ Send: onSend, Sign: onSign, Export: onExport }} />
    </Section>
  );
}

interface VaultCardProps {
  position: VaultPosition | undefined;
  vaultLoading: boolean;
  onDeposit: () => void;
  onWithdraw: () => void;
}

export function VaultCard({ position, vaultLoading, onDeposit, onWithdraw }: VaultCardProps) {
  const figure = (label: string, units: bigint, token: { symbol: string; decimals: number }) => (
    <View>
      <Label>{label}</Label>
      <Line>{`${formatTokenAmount(units, token.decimals)} ${token.symbol}`}</Line>
    </View>
  );
  return (
    <Section title={position?.vaultInfo.name ?? "Vault"}>
      {vaultLoading || !position ? (
        [0, 1].map((key) => <Skeleton key={key} className="h-8" />)
      ) : (
        <>
          {figure(
            `${position.vaultInfo.symbol} Balance`,
            position.userVaultBalance.shares,
            position.vaultInfo,
          )}
          {figure("Deposited Amount", position.userVaultBalance.assets, position.assetTokenInfo)}
        </>
      )}
      <Buttons actions={{ Deposit: onDeposit, Withdraw: onWithdraw }} />
    </Section>
  );
}
