import { useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import type { Wallet } from "@/core/keys/model";
import { getAccountByAddressFormat } from "../addresses";
import { getChainConfig, isSolanaChain, type ChainId } from "../chains";
import { loadSolana } from "../libraries";
import { chainIdToSolanaChainType } from "./feePayer";
import type { SolanaWallet } from "./sender";
import { readFeeConfig } from "./useSolanaFee";

/** The user's Solana account with its signer; undefined until the key service has loaded it. */
export function useSolanaWallet(
  chainId: ChainId | undefined,
  wallet?: Wallet,
): SolanaWallet | undefined {
  const { user, wallets } = useKeyState();
  const { accounts = [] } = wallet ?? wallets[0] ?? {};
  const address = user
    ? getAccountByAddressFormat(accounts, "ADDRESS_FORMAT_SOLANA")?.address
    : undefined;
  const client = useQueryClient();
  return useMemo(() => {
    if (!chainId || !address) return undefined;
    const chain = getChainConfig(chainId);
    return {
      chainId,
      address,
      async sign(transaction) {
        const { addSignature } = await loadSolana();
        await addSignature(transaction, address);
      },
      feePayer: chain && isSolanaChain(chain) ? chain.feePayer.publicKey : "",
      readFeeConfig: () => readFeeConfig(client, chainIdToSolanaChainType(chainId)),
    };
  }, [chainId, address, client]);
}
