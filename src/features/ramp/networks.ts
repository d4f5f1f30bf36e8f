import { getChainConfig, isSolanaChainId, type ChainId } from "@/wallet/chains";
import base from "../../../assets/chains/base.svg";
import solana from "../../../assets/chains/solana.svg";

/** How a chain is shown to the user. */
export function networkOf(chainId: ChainId) {
  const isSolana = isSolanaChainId(chainId);
  return {
    name: getChainConfig(chainId)?.name ?? (isSolana ? "Solana" : "Base"),
    logo: isSolana ? solana : base,
  };
}
