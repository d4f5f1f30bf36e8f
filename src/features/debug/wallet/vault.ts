import { skipToken, useQuery } from "@tanstack/react-query";
import type { Address } from "viem";
import { logger } from "@/core/logger";
import { encodeApprove, encodeDeposit, encodeWithdraw } from "@/wallet/evm/calls";
import * as reads from "@/wallet/evm/reads";
import type { UserOperationCall } from "@/wallet/evm/smartAccount";
import { config } from "@/wallet/networkConfig";
import { debugKeys } from "../queries";

const { vault } = config;

export type VaultPosition = Awaited<ReturnType<typeof readVault>>;

export async function readVault(account: Address) {
  const vaultInfo = await reads.getVaultInfo(vault);
  const shares = await reads.getVaultBalance(vault, account);
  const supply = await reads.getVaultTotalSupply(vault);
  const totalAssets = await reads.getVaultTotalAssets(vault);
  const assets = supply > 0n ? (shares * totalAssets) / supply : 0n;
  let maxWithdrawAmount = 0n;
  if (assets > 0n) maxWithdrawAmount = await reads.getMaxWithdraw(vault, account);
  const assetTokenBalance = await reads.getEvmTokenBalance(vaultInfo.asset, account);
  const assetTokenInfo = await reads.getEvmTokenInfo(vaultInfo.asset);
  const userVaultBalance = { shares, assets };
  return { vaultInfo, userVaultBalance, maxWithdrawAmount, assetTokenBalance, assetTokenInfo };
}

export function useVault(account: Address | undefined) {
  const { data, isFetching, refetch } = useQuery({
    queryKey: debugKeys.vault(account),
    queryFn: account ? () => readVault(account) : skipToken,
    gcTime: 0,
  });
  return {
    position: data,
    loading: !data || isFetching,
    refresh: async () => account && refetch(),
  };
}

export async function depositCalls(
  account: Address,
  asset: Address,
  amount: bigint,
): Promise<UserOperationCall[]> {
  const [approval, deposit] = await Promise.all([
    encodeApprove(vault, amount),
    encodeDeposit(amount, account),
  ]);
  return [
    { to: asset, value: 0n, data: approval },
    { to: vault, value: 0n, data: deposit },
  ];
}

export async function withdrawalCalls(
  account: Address,
  amount: bigint,
): Promise<UserOperationCall[]> {
  logger.info("withdraw", { account, amount: String(amount), vault });
  const data = await encodeWithdraw(amount, account, account);
  return [{ to: vault, value: 0n, data }];
}
