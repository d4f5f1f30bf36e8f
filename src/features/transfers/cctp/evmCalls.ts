import type { Hex } from "viem";
import { encodeApprove } from "@/wallet/evm/calls";
import { getPublicClientForChain } from "@/wallet/evm/clients";
import type { UserOperationCall } from "@/wallet/evm/smartAccount";
import { loadEvm, loadSolana } from "@/wallet/libraries";
import { solanaAddressToBytes32 } from "./addresses";
import { nonceOf } from "./attestation";
import { CCTP_CONFIG_EVM, CCTP_CONFIG_SOLANA, type CctpRoute } from "./routes";

const contracts = [
  "function depositForBurn(uint256 amount, uint32 destinationDomain, bytes32 mintRecipient, address burnToken, bytes32 destinationCaller, uint256 maxFee, uint32 minFinalityThreshold)",
  "function receiveMessage(bytes message, bytes attestation)",
  "function usedNonces(bytes32 nonce) view returns (uint256)",
] as const;

const anyCaller: Hex = `0x${"0".repeat(64)}`;

/**
 * Who gets a burn's money on Solana, as its message names it. CCTP mints to a token account, so this is
 * the wallet's USDC ATA, not the wallet.
 */
export async function mintRecipientOnSolana({ solanaNetwork }: CctpRoute, wallet: string) {
  const { getAssociatedTokenAddressSync, PublicKey } = await loadSolana();
  const usdc = new PublicKey(CCTP_CONFIG_SOLANA[solanaNetwork].usdcMint);
  const account = getAssociatedTokenAddressSync(usdc, new PublicKey(wallet), true);
  return solanaAddressToBytes32(account.toBase58());
}

interface EvmBurn {
  route: CctpRoute;
  /** In base units. */
  amount: bigint;
  /** The wallet on Solana that gets the money. */
  destinationAddress: string;
  maxFee: bigint;
  minFinalityThreshold: number;
  /** The existing allowance already covers the amount. */
  skipApprove: boolean;
}

export async function buildEvmBurnCalls({
  route,
  amount,
  destinationAddress,
  maxFee,
  minFinalityThreshold,
  skipApprove,
}: EvmBurn): Promise<UserOperationCall[]> {
  if (route.sourceChain !== "base") {
    throw new Error("EVM burn calls are only valid when source chain is base");
  }
  const { encodeFunctionData, maxUint256, parseAbi } = await loadEvm();
  const { usdcAddress, tokenMessengerAddress } = CCTP_CONFIG_EVM[route.evmNetwork];
  const burn: UserOperationCall = {
    to: tokenMessengerAddress,
    value: 0n,
    data: encodeFunctionData({
      abi: parseAbi(contracts),
      functionName: "depositForBurn",
      args: [
        amount,
        route.destinationDomain,
        await mintRecipientOnSolana(route, destinationAddress),
        usdcAddress,
        anyCaller,
        maxFee,
        minFinalityThreshold,
      ],
    }),
  };
  if (skipApprove) return [burn];
  const data = await encodeApprove(tokenMessengerAddress, maxUint256);
  return [{ to: usdcAddress, value: 0n, data }, burn];
}

export async function buildEvmClaimCalls({
  route,
  message,
  attestation,
}: {
  route: CctpRoute;
  message: string;
  attestation: string;
}): Promise<UserOperationCall[]> {
  if (route.destinationChain !== "base") {
    throw new Error("EVM claim calls are only valid when destination chain is base");
  }
  const { encodeFunctionData, parseAbi } = await loadEvm();
  return [
    {
      to: CCTP_CONFIG_EVM[route.evmNetwork].messageTransmitterAddress,
      value: 0n,
      data: encodeFunctionData({
        abi: parseAbi(contracts),
        functionName: "receiveMessage",
        args: [message as Hex, attestation as Hex],
      }),
    },
  ];
}

/** Anyone can submit a message, and a second submission reverts. */
export async function isClaimedOnEvm({ evmNetwork }: CctpRoute, message: string) {
  const { parseAbi } = await loadEvm();
  const used = await (
    await getPublicClientForChain(evmNetwork)
  ).readContract({
    address: CCTP_CONFIG_EVM[evmNetwork].messageTransmitterAddress,
    abi: parseAbi(contracts),
    functionName: "usedNonces",
    args: [nonceOf(message)],
  });
  return used !== 0n;
}
