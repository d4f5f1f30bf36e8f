import { decodeFunctionData, parseAbi } from "viem";
import base from "../../../../sandbox/services/base";
import baseExchange from "../../../../sandbox/services/swap/baseExchange";
import { useSandbox } from "@/core/testing/sandbox";
import { executeOrder } from "../engine/execute";
import { evmOrder, evmParams } from "../testing/swapOrders";
import { buildSwapTransaction, checkAllowance, getSwapQuote, validateSwapParams } from "./service";
import { uniswapV3Signatures } from "./uniswapV3";

const sandbox = useSandbox();
beforeAll(() => sandbox.world.use(base).open());

const params = () => evmParams(sandbox, ["USDC", "cbBTC"], 10_000_000n);

test("the whole amount is swapped, without a fee", async () => {
  const result = await executeOrder(await evmOrder(sandbox, ["USDC", "cbBTC"], 10_000_000n));
  expect(result).toMatchObject({
    quote: { sellAmount: 10_000_000n, route: "Uniswap V3 (0.05%)" },
    actualSellAmount: 10_000_000n,
    actualBuyAmount: 16_658n,
  });
});

test.each([
  ["Uniswap V3 (0.05%)", 500],
  ["Uniswap V3 (0.01%)", 100],
  [undefined, 3000],
])("the route %s builds with the tier %s", async (route, fee) => {
  const quote = { ...(await getSwapQuote(params())), route };
  const { data } = await buildSwapTransaction(params(), quote);
  const { args } = decodeFunctionData({ abi: parseAbi(uniswapV3Signatures), data });
  expect(args[0]).toMatchObject({ fee, amountOutMinimum: 16_574n });
});

test("a tie goes to the earlier tier, and without pools there is no quote", async () => {
  const { setPayout } = sandbox.world.use(baseExchange);
  await setPayout(500, 997_000);
  expect((await getSwapQuote(params())).route).toBe("Uniswap V3 (0.3%)");
  await setPayout(500, 0);
  await setPayout(3000, 0);
  await expect(getSwapQuote(params())).rejects.toMatchObject({ code: "INSUFFICIENT_LIQUIDITY" });
});

test("unusable parameters are refused", async () => {
  const { sellToken, userAddress } = params();
  const buyToken = sellToken.toLowerCase() as typeof sellToken;
  await expect(getSwapQuote({ ...params(), buyToken })).rejects.toThrow("Cannot swap same token");
  await expect(getSwapQuote({ ...params(), chainId: "solana-devnet" })).rejects.toThrow(
    "No swap provider available for chain: solana-devnet",
  );
  validateSwapParams({ ...params(), slippagePercentage: 0.5 });
  expect(() => validateSwapParams({ ...params(), slippagePercentage: 0.51 })).toThrow("Slippage");
  expect(await checkAllowance("solana-devnet", sellToken, userAddress, userAddress, 0n)).toBe(
    false,
  );
});
