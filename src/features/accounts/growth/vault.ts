import type { Address, PublicClient } from "viem";
import { getDefaultChainId } from "@/wallet/chains";
import { encodeApprove, encodeDeposit, encodeTransfer, encodeWithdraw } from "@/wallet/evm/calls";
import { getRPCUrl, readOnce } from "@/wallet/evm/clients";
import type { UserOperationCall } from "@/wallet/evm/smartAccount";
import { loadEvm } from "@/wallet/libraries";
import type { GrowthVaultPosition } from "./model";

/*
 * Reads of the ERC-4626 vaults and the calls that move money in and out. Amounts are base units of USDC.
 */

/**
 * The vaults exist on Base main net only, while user operations go to the environment's chain. On a
 * test net the vault's address has no code, so a deposit would succeed and move nothing.
 */
export const canTransferToVaults = () => getDefaultChainId() === "base";

let client: PublicClient | undefined;

/** Reads Base main net in every environment. */
export async function getGrowthPublicClient(): Promise<PublicClient> {
  const { createPublicClient, http } = await loadEvm();
  return (client ??= createPublicClient({ transport: http(getRPCUrl("Base"), readOnce) }));
}

async function contractAt(address: Address) {
  const { erc4626Abi, getContract } = await loadEvm();
  // The ERC-4626 interface includes ERC-20's.
  return getContract({ address, abi: erc4626Abi, client: await getGrowthPublicClient() });
}

export async function readVaultPosition(
  vault: Address,
  owner: Address,
): Promise<GrowthVaultPosition> {
  const { read } = await contractAt(vault);
  const [shares, maxWithdraw] = await Promise.all([
    read.balanceOf([owner]),
    read.maxWithdraw([owner]),
  ]);
  if (shares === 0n) return { shares, assets: 0n, maxWithdraw };
  const assets = await read.convertToAssets([shares]);
  // Vaults of Morpho's second version state 0 for every limit, and refuse only what they can't pay.
  const statesLimits = maxWithdraw > 0n || (await read.maxDeposit([owner])) > 0n;
  return { shares, assets, maxWithdraw: statesLimits ? maxWithdraw : assets };
}

export const readUsdcAllowance = async (token: Address, owner: Address, spender: Address) =>
  (await contractAt(token)).read.allowance([owner, spender]);

const call = (to: Address, data: UserOperationCall["data"]) => ({ to, value: 0n, data });

/** Approves exactly the amount, so that no allowance is left afterwards. */
export const buildDepositCalls = async (
  asset: Address,
  vault: Address,
  amount: bigint,
  receiver: Address,
): Promise<UserOperationCall[]> => [
  call(asset, await encodeApprove(vault, amount)),
  call(vault, await encodeDeposit(amount, receiver)),
];

export const buildWithdrawCalls = async (
  vault: Address,
  amount: bigint,
  receiver: Address,
  owner: Address,
): Promise<UserOperationCall[]> => [call(vault, await encodeWithdraw(amount, receiver, owner))];

/** The fee is paid out of the withdrawn amount, in the same operation. */
export async function buildWithdrawWithFeeCalls(
  vault: Address,
  asset: Address,
  amount: bigint,
  receiver: Address,
  owner: Address,
  feeRecipient: Address,
  fee: bigint,
): Promise<UserOperationCall[]> {
  const calls = await buildWithdrawCalls(vault, amount, receiver, owner);
  if (fee > 0n) calls.push(call(asset, await encodeTransfer(feeRecipient, fee)));
  return calls;
}
