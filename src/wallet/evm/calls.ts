import type { Address, Hex } from "viem";
import { loadEvm } from "../libraries";

/*
 * Encoders for ERC-20 and ERC-4626 calls. Amounts are in base units.
 */

export async function encodeApprove(spender: Address, amount: bigint): Promise<Hex> {
  const { encodeFunctionData, erc20Abi } = await loadEvm();
  return encodeFunctionData({ abi: erc20Abi, functionName: "approve", args: [spender, amount] });
}

export async function encodeTransfer(recipient: Address, amount: bigint): Promise<Hex> {
  const { encodeFunctionData, erc20Abi } = await loadEvm();
  return encodeFunctionData({ abi: erc20Abi, functionName: "transfer", args: [recipient, amount] });
}

export async function encodeDeposit(assets: bigint, receiver: Address): Promise<Hex> {
  const { encodeFunctionData, erc4626Abi } = await loadEvm();
  const args = [assets, receiver] as const;
  return encodeFunctionData({ abi: erc4626Abi, functionName: "deposit", args });
}

export async function encodeWithdraw(
  assets: bigint,
  receiver: Address,
  owner: Address,
): Promise<Hex> {
  const { encodeFunctionData, erc4626Abi } = await loadEvm();
  const args = [assets, receiver, owner] as const;
  return encodeFunctionData({ abi: erc4626Abi, functionName: "withdraw", args });
}
