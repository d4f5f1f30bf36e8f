import type { Address, Hex, TypedDataDefinition } from "viem";
import { logger } from "@/core/logger";
import { toHex } from "@/device/bytes";
import { getDefaultChainId } from "@/wallet/chains";
import { getPublicClientForChain } from "@/wallet/evm/clients";
import { loadEvm } from "@/wallet/libraries";
import { config } from "@/wallet/networkConfig";
import type { Payment } from "@/wallet/payments/pay";
import { generateRandomHexString } from "../data/cardUtils";
import { COLLATERAL_DOMAIN, CollateralAbi, CoordinatorAbi, WITHDRAW_TYPES } from "./contracts";
import type { WithdrawalParams, WithdrawalSignature } from "./service";

const log = logger.child({ module: "CardUtils" });

interface Admin {
  kernelAccount: { address: Address } | undefined;
  signTypeData: (data: TypedDataDefinition) => Promise<Hex>;
}

interface AdminSignatureRequest extends Admin {
  collateralProxyAddress: Address;
  chainId: number;
  tokenAddress: Address;
  /** In base units. */
  amount: bigint;
  recipientAddress: Address;
  nonce: bigint;
}

/** The user's own consent to a withdrawal. The contract needs the salt to rebuild the domain. */
export async function getAdminSignature(request: AdminSignatureRequest) {
  const { kernelAccount, chainId, collateralProxyAddress, amount, nonce } = request;
  if (!kernelAccount) throw new Error("signer account not found");
  try {
    const salt: Hex = `0x${await generateRandomHexString(32)}`;
    const message = {
      user: kernelAccount.address,
      asset: request.tokenAddress,
      amount,
      recipient: request.recipientAddress,
      nonce,
    };
    log.debug("Signing withdrawal", message);
    const signature = await request.signTypeData({
      domain: { ...COLLATERAL_DOMAIN, chainId, verifyingContract: collateralProxyAddress, salt },
      types: WITHDRAW_TYPES,
      primaryType: "Withdraw",
      message,
    });
    return { salt, signature };
  } catch (error) {
    log.error("Error getting admin signature", error);
    throw error;
  }
}

interface Withdrawal extends Admin {
  params: WithdrawalParams;
  /** The backend's signature for these params. */
  ready: WithdrawalSignature;
  controllerAddress: Address;
}

/** Each contract's nonce after this phone's own withdrawals, which a lagging node doesn't know yet. */
const nextNonces = new Map<Address, bigint>();

/** A payment, and what has to be undone unless it is confirmed. */
export type PreparedPayment = Payment & { onUnconfirmed?: () => void };

/** Adds the user's signature to the backend's, and gives the call that carries both. Nothing is sent. */
export async function prepareWithdrawal({
  params: { chainId, token, recipientAddress, amount: cents },
  ready,
  controllerAddress,
  ...signer
}: Withdrawal): Promise<PreparedPayment> {
  if (!ready.expiresAt) throw new Error("Signature expired");
  const [proxy, , units, , expiry, executorSalt] = ready.parameters;
  const amount = BigInt(units);
  // The user signs without seeing this amount, so it must be the one that they typed.
  if (amount * 100n !== BigInt(cents) * 10n ** BigInt(config.creditCard.collateralToken.decimals)) {
    throw new Error("The withdrawal was approved for a different amount");
  }

  const [{ encodeFunctionData }, client] = await Promise.all([
    loadEvm(),
    getPublicClientForChain(getDefaultChainId()),
  ]);
  const readNonce = await client.readContract({
    address: proxy,
    abi: CollateralAbi,
    functionName: "adminNonce",
  });
  const ownNonce = nextNonces.get(proxy) ?? 0n;
  const nonce = ownNonce > readNonce ? ownNonce : readNonce;
  const admin = await getAdminSignature({
    ...signer,
    collateralProxyAddress: proxy,
    chainId,
    tokenAddress: token,
    amount,
    recipientAddress,
    nonce,
  });
  const data = encodeFunctionData({
    abi: CoordinatorAbi,
    functionName: "withdrawAsset",
    args: [
      proxy,
      token,
      amount,
      recipientAddress,
      BigInt(expiry),
      `0x${toHex(executorSalt)}`,
      ready.signature.data,
      [admin.salt],
      [admin.signature],
      true,
    ],
  });
  return {
    flow: "card-withdraw",
    calls: [{ to: controllerAddress, value: 0n, data }],
    summary: { payee: recipientAddress, token, amount },
    // The card platform may have let the withdrawal wait for long, so its time to leave begins only now.
    confirmedAt: Date.now(),
    // A repeat of a payment that went through after all is confirmed too, but uses no nonce.
    beforeLeaving: async () => void nextNonces.set(proxy, nonce + 1n),
    onUnconfirmed: () => nextNonces.delete(proxy),
  };
}
