import {
  buildEvmFeeCollectionCall,
  formatFeeCollectionDisplay,
  getSolanaFeeCollectionConfig,
  splitGrossForChain,
  splitGrossIntoBaseAndFee,
} from "./fees";

const constants = jest.requireMock<Record<string, unknown>>("@/core/constants");
jest.mock("@/core/constants", () => ({ ...jest.requireActual<object>("@/core/constants") }));
afterEach(() => jest.restoreAllMocks());

const tokenAddress = "0x833589fCD6eDb6E08f4c7C32D4f71b54bdA02913";

test.each([
  ["base", 10_000_000n, 9_950_000n, 50_000n],
  ["solana", 100n, 99n, 1n],
  ["solana-devnet", 201n, 199n, 1n],
  ["base", 2n, 1n, 1n],
  ["base", 1n, 0n, 0n],
  ["base", -5n, -5n, 0n],
  ["base-sepolia", 10_000_000n, 10_000_000n, 0n],
] as const)("on %s, %s splits into %s and a fee of %s", (chainId, gross, base, fee) => {
  expect(splitGrossForChain(chainId, gross)).toEqual({ base, fee });
});

test("the split refuses a negative amount and a rate of 100 %", () => {
  expect(() => splitGrossIntoBaseAndFee(-1n, 50)).toThrow("INVALID_FEE_BASE_AMOUNT");
  expect(() => splitGrossIntoBaseAndFee(1n, 10_000)).toThrow("INVALID_FEE_BASIS_POINTS");
});

test("a malformed collector stops the swap, unless fees are switched off", async () => {
  const fee = { chainId: "base", tokenAddress, feeAmount: 1n } as const;
  jest.replaceProperty(constants, "EVM_FEE_COLLECTION_ADDRESS", "0x1234");
  jest.replaceProperty(constants, "SOLANA_FEE_COLLECTION_ADDRESS", "");
  await expect(buildEvmFeeCollectionCall(fee)).rejects.toThrow(
    "EVM fee collection address is not configured",
  );
  expect(getSolanaFeeCollectionConfig).toThrow("Solana fee collection address is not configured");

  jest.replaceProperty(constants, "FEE_COLLECTION_ENABLED", false);
  expect(await buildEvmFeeCollectionCall(fee)).toBeUndefined();
  expect(getSolanaFeeCollectionConfig()).toBeUndefined();
  expect(splitGrossForChain("base", 1000n)).toEqual({ base: 1000n, fee: 0n });
});

test.each([
  [50_000n, 6, "USDC", "1", "$0.05"],
  [5000n, 6, "USDC", "1", "$0.005"],
  [10n, 8, "cbBTC", undefined, "0.0000001 BTC"],
  [0n, 6, "USDC", "1", undefined],
])(
  "a fee of %s with %s decimals of %s at %s reads %s",
  (feeAmount, decimals, symbol, priceUsd, text) => {
    expect(formatFeeCollectionDisplay({ feeAmount, decimals, symbol, priceUsd })?.display).toBe(
      text,
    );
  },
);
