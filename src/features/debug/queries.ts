import { accountKeys } from "@/wallet/queryKeys";

type Part = string | undefined;

export const debugKeys = {
  kernelAccount: (owner: Part) => [...accountKeys.smartAccount(owner), "deployed"],
  vault: (account: Part) => ["debug", "vault", account],
  fastAllowance: (direction: string) => ["debug", "fastAllowance", direction],
  solanaQuote: (sellMint: string, amount: bigint | undefined) => [
    "debug",
    "solanaQuote",
    sellMint,
    String(amount),
  ],
};
