import "../globals";

export * from "viem";
export {
  createBundlerClient,
  formatUserOperationRequest,
  getUserOperationError,
  getUserOperationHash,
} from "viem/account-abstraction";
export { createKernelAccount, createKernelAccountClient } from "@zerodev/sdk";
export { signerToEcdsaValidator } from "@zerodev/ecdsa-validator";
export { getEntryPoint, KERNEL_V3_1, KERNEL_V3_3 } from "@zerodev/sdk/constants";
export { createEvmAccount } from "@/core/keys/evmAccount";
