import { encodeFunctionData, erc20Abi, erc4626Abi, parseAbi, type Address } from "viem";
import type { BaseChain } from "../../chains/base/chain";
import { networks, tokenOf } from "../../chains/networks";
import firstVersion from "./GrowthVault.json";
import secondVersion from "./GrowthVaultV2.json";
import { sum, type VaultDefinition } from "./model";

const usdc = tokenOf(networks.main.base, "USDC").address as Address;
const limitAbi = parseAbi(["function setCashLimit(uint256 limit)"]);

/** Installs a vault, and deposits from the treasury for each owner. */
export async function installVault(
  chain: BaseChain,
  { address, name, symbol, outsideDeposits, version }: VaultDefinition,
  cashLimit: bigint,
  positions: { owner: string; assets: bigint }[],
) {
  const contract = version === 1 ? firstVersion : secondVersion;
  await chain.install(contract, address, [usdc, name, symbol, cashLimit]);
  const deposits = [{ owner: chain.treasury, assets: outsideDeposits }, ...positions];
  const approval = [address, sum(deposits.map(({ assets }) => assets))] as const;
  await chain.run({
    to: usdc,
    data: encodeFunctionData({ abi: erc20Abi, functionName: "approve", args: approval }),
  });
  for (const { owner, assets } of deposits) {
    const args = [assets, owner as Address] as const;
    await chain.run({
      to: address,
      data: encodeFunctionData({ abi: erc4626Abi, functionName: "deposit", args }),
    });
  }
}

export async function readPosition({ client }: BaseChain, vault: Address, owner: string) {
  const target = { address: vault, abi: erc4626Abi };
  const args = [owner as Address] as const;
  const shares = await client.readContract({ ...target, functionName: "balanceOf", args });
  const assets = await client.readContract({
    ...target,
    functionName: "convertToAssets",
    args: [shares],
  });
  return { shares, assets };
}

export const setCashLimit = (chain: BaseChain, vault: Address, limit: bigint) =>
  chain.run({ to: vault, data: encodeFunctionData({ abi: limitAbi, args: [limit] }) });
