import "../globals";
import { secp256k1 } from "@noble/curves/secp256k1";

// A small table, as for the key service: the usual one delays the first payment.
secp256k1.Point.BASE.precompute(4);

export * from "viem";
export {
  createBundlerClient,
  entryPoint07Abi,
  formatUserOperationRequest,
  getPaymasterData,
  getPaymasterStubData,
  getUserOperationError,
  getUserOperationHash,
} from "viem/account-abstraction";
export { createKernelAccount, createKernelAccountClient } from "@zerodev/sdk";
export { signerToEcdsaValidator } from "@zerodev/ecdsa-validator";
export { getEntryPoint, KERNEL_V3_1, KERNEL_V3_3 } from "@zerodev/sdk/constants";
export { createEvmAccount } from "@/core/keys/evmAccount";
