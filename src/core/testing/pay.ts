import type { Sandbox } from "../../../sandbox/server";
import { isSolanaChainId, type ChainId } from "@/wallet/chains";
import { createKernelClient, createSmartAccount } from "@/wallet/evm/smartAccount";
import { createPay, type Pay } from "@/wallet/payments/pay";
import { chainIdToSolanaChainType, getFeePaymentConfig } from "@/wallet/solana/feePayer";
import { SOLANA_FEE_PAYER } from "../constants";
import { createEvmAccount } from "../keys/evmAccount";
import { addSignature } from "../keys/solanaSigner";
import { signIn } from "./signIn";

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
  const feeConfig = await getFeePaymentConfig(chainIdToSolanaChainType(chainId));
  return createPay({
    chainId,
    confirmRepeat,
    solanaWallet: {
      chainId,
      address: solana,
      sign: (transaction) => addSignature(transaction, solana),
      feePayer: SOLANA_FEE_PAYER,
      feeConfig,
    },
  });
}
