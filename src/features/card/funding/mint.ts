import { useState } from "react";
import type { Address } from "viem";
import { COLLATERAL_TOKEN_ADDRESS } from "@/core/constants";
import type { UserOperationCall } from "@/wallet/evm/smartAccount";
import { useEIP7702Account } from "@/wallet/evm/useEIP7702Account";
import { loadEvm } from "@/wallet/libraries";

/** Outside production the collateral is a test token that anyone may mint. */
export const MOCK_USD_CONTRACT_ADDRESS = COLLATERAL_TOKEN_ADDRESS as Address;

export const MINTED_DOLLARS = 100;

interface MintCallbacks {
  onSuccess?: (hash: string) => void;
  onError?: (error: Error) => void;
}

export async function encodeMint() {
  const { encodeFunctionData, parseAbi } = await loadEvm();
  const abi = parseAbi(["function mint(uint256 amount)"]);
  return encodeFunctionData({ abi, args: [BigInt(MINTED_DOLLARS)] });
}

export async function mintMockUSD(
  send: (calls: UserOperationCall[]) => Promise<string>,
  { onSuccess, onError }: MintCallbacks = {},
) {
  try {
    const hash = await send([
      { to: MOCK_USD_CONTRACT_ADDRESS, value: 0n, data: await encodeMint() },
    ]);
    onSuccess?.(hash);
    return hash;
  } catch (failure) {
    const error = failure instanceof Error ? failure : new Error("Failed to mint mock USD");
    onError?.(error);
    throw error;
  }
}

export function useMintMockUSD(callbacks: MintCallbacks = {}) {
  const account = useEIP7702Account();
  const { scwAddress } = account;
  const [isLoading, setLoading] = useState(false);

  function mint() {
    setLoading(true);
    const send = scwAddress
      ? (calls: UserOperationCall[]) => account.sendRawUserOperation(calls)
      : () => Promise.reject(new Error("Smart contract wallet address not available"));
    return mintMockUSD(send, callbacks).finally(() => setLoading(false));
  }
  return { mint, isLoading, isEnabled: !!scwAddress, scwAddress };
}
