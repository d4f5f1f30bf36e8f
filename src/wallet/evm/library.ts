import "../globals";

export * from "viem";
export {
  entryPoint07Abi,
  entryPoint07Address,
  formatUserOperationRequest,
  getUserOperationError,
  getUserOperationHash,
} from "viem/account-abstraction";
export {
  createKernelAccount,
  createKernelAccountClient,
  createZeroDevPaymasterClient,
} from "@zerodev/sdk";
export { getEntryPoint, KERNEL_V3_3 } from "@zerodev/sdk/constants";
export { createEvmAccount } from "@/core/keys/evmAccount";
