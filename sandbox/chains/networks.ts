/** Test nets as in development, or main nets as in preview and production. */
export type Network = "test" | "main";

export type ChainName = "base" | "solana";

export const networkOfAppEnv = (): Network =>
  ["preview", "production"].includes(process.env.EXPO_PUBLIC_APP_ENV ?? "") ? "main" : "test";

export interface Token {
  symbol: string;
  /** The symbol shown to users, where it differs. */
  displaySymbol?: string;
  name: string;
  address: string;
  decimals: number;
  /** True for the chain's native coin. */
  isNative?: boolean;
  /** On Solana: the mint belongs to the Token-2022 program. */
  token2022?: boolean;
  /** What each seeded person holds at the start, in whole tokens. */
  startingBalance?: string;
}

export interface Chain {
  /** The chain's name at the backend, and the one at the indexer. */
  backendName: string;
  networkId: string;
  tokens: Token[];
}

export interface EvmChain extends Chain {
  chainId: number;
  /** The chain's name in the RPC URL. */
  slug: string;
}

const bitcoin: Token = {
  symbol: "cbBTC",
  displaySymbol: "BTC",
  name: "Wrapped Bitcoin",
  address: "0xcbB7C0000aB88B473b1f5aFd9ef808440eed33Bf",
  decimals: 8,
  startingBalance: "0.005",
};

/** A test token that anyone may mint; settings/sandbox.env names the same address. */
const testDollar: Token = {
  symbol: "rUSD",
  name: "Test Dollar",
  address: "0x234A78CA2a261626534A82eCbfbf7A479E19db00",
  decimals: 6,
};

const stock = (symbol: string, name: string, address: string, startingBalance: string): Token => ({
  symbol,
  name,
  address,
  decimals: 8,
  token2022: true,
  startingBalance,
});

const onSolana: Token[] = [
  {
    symbol: "SOL",
    name: "Solana",
    address: "So11111111111111111111111111111111111111112",
    decimals: 9,
    isNative: true,
  },
  stock("NVDAX", "Nvidia", "2ccpRqtZd5tn93qmSMtT4v9xoSCzx5kovpRNhRSg1USC", "0.5"),
  stock("GLDX", "Gold", "ptwsxUiB6tJu9rgCLoeoUvwLzs5DHFP7NoBdjuYMEQg", "0.25"),
  stock("TSLAX", "Tesla", "FUCf5ZwjcGRXugXZ4Sg3KtNagzZv3K59WtY8TfkcJgS3", "0.2"),
  stock("SPYX", "S&P 500", "BFBNXKwEx1zziqk4AazdWQzdByYfqzWhPw52DL6eSs2b", "0.1"),
];

const usdc = (address: string, startingBalance: string): Token => ({
  symbol: "USDC",
  name: "USD Coin",
  address,
  decimals: 6,
  startingBalance,
});

export const networks: Record<Network, { base: EvmChain; solana: Chain }> = {
  test: {
    base: {
      chainId: 84532,
      slug: "base-sepolia",
      backendName: "BASE_SEPOLIA",
      networkId: "base-sepolia",
      tokens: [usdc("0x036CbD53842c5426634e7929541eC2318f3dCF7e", "250"), bitcoin, testDollar],
    },
    solana: {
      backendName: "SOLANA_DEVNET",
      networkId: "solana-devnet",
      tokens: [usdc("4zMMC9srt5Ri5X14GAgXhaHii3GnPAEERYPJgZJDncDU", "100"), ...onSolana],
    },
  },
  main: {
    base: {
      chainId: 8453,
      slug: "base",
      backendName: "BASE_MAINNET",
      networkId: "base-mainnet",
      tokens: [usdc("0x833589fCD6eDb6E08f4c7C32D4f71b54bdA02913", "250"), bitcoin, testDollar],
    },
    solana: {
      backendName: "SOLANA",
      networkId: "solana-mainnet",
      tokens: [usdc("EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v", "100"), ...onSolana],
    },
  },
};

export function tokenOf({ tokens }: Chain, symbol: string): Token {
  const token = tokens.find((known) => known.symbol === symbol);
  if (!token) throw new Error(`No token ${symbol} on this chain`);
  return token;
}

/** 12500000 with 6 decimals is "12.5". */
export function fromUnits(units: bigint, decimals: number): string {
  const digits = String(units).padStart(decimals + 1, "0");
  return `${digits.slice(0, -decimals)}.${digits.slice(-decimals)}`.replace(/\.?0+$/, "");
}

/** "12.5" with 6 decimals is 12500000. */
export function toUnits(amount: string, decimals: number): bigint {
  const [whole = "", part = ""] = amount.split(".");
  if (part.length > decimals) throw new Error(`${amount} has more than ${decimals} decimals`);
  return BigInt(whole + part.padEnd(decimals, "0"));
}
