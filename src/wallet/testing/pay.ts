import type { Sandbox } from "../../../sandbox/server";
import { SOLANA_FEE_PAYER } from "@/core/constants";
import { createEvmAccount } from "@/core/keys/evmAccount";
import { addSignature } from "@/core/keys/solanaSigner";
import { signIn } from "@/core/testing/signIn";
import { isSolanaChainId, type ChainId } from "../chains";
import { createKernelClient, createSmartAccount } from "../evm/smartAccount";
import { createPay, type Pay } from "../payments/pay";
import { chainIdToSolanaChainType, getFeePaymentConfig } from "../solana/feePayer";

/** Signs a person in and returns what `usePayment` would give their screens. */
export async function payAs(
  sandbox: Sandbox,
  username: string,
  chainId: ChainId,
  confirmRepeat = () => Promise.resolve(false),
): Promise<Pay> {
  const { evm, solana } = await signIn(sandbox, username);
  if (!isSolanaChainId(chainId)) {
    const kernelClient = await createKernelClient(await createSmartAccount(createEvmAccount(evm)));
    return createPay({ chainId, confirmRepeat, kernelClient });
  }
  return createPay({
    chainId,
    confirmRepeat,
    solanaWallet: {
      chainId,
      address: solana,
      sign: (transaction) => addSignature(transaction, solana),
      feePayer: SOLANA_FEE_PAYER,
      readFeeConfig: () => getFeePaymentConfig(chainIdToSolanaChainType(chainId)),
    },
  });
}
