import { calculateBridgeInfo } from "@/features/transfers/bridge/bridgeInfo";
import { buildLuckyDrawTokenOptions } from "@/features/transfers/tokens/tokenOptions";
import {
  draftRequestOf,
  evenShareOf,
  findPreselected,
  fundsFor,
  splitPool,
  typedDaysOf,
  type DrawForm,
} from "./form";

const usdc = { symbol: "USDC", decimals: 6, priceUsd: "1", tokenAddress: "0x1", balanceUsd: "50" };
const btc = { ...usdc, symbol: "BTC", decimals: 8, priceUsd: "60000" };
const form: DrawForm = {
  amount: "10",
  count: 3,
  asset: usdc,
  drawType: "SCHEDULED",
  splitType: "RANDOM",
  days: 7,
  limitEntries: true,
  limitText: "20",
  quickExpire: false,
};

test.each<[Partial<DrawForm>, (number | undefined)[]]>([
  [{}, [604_800, 20]],
  [{ quickExpire: true }, [900, 20]],
  [{ limitText: "" }, [604_800, undefined]],
  [{ limitText: "0" }, [604_800, 0]],
  [{ limitEntries: false }, [604_800, undefined]],
  [{ drawType: "INSTANT" }, [undefined, undefined]],
])("%j asks for the delay and limit %j", (changes, expected) => {
  const { startDelaySeconds, maxJoinCount } = draftRequestOf({ ...form, ...changes });
  expect([startDelaySeconds, maxJoinCount]).toEqual(expected);
});

test.each([
  [usdc, "10.00", 10_000_000n],
  [btc, "0.00016667", 16_667n],
])("the shares add up to the pool in base units", (asset, pool, units) => {
  const request = draftRequestOf({ ...form, asset });
  expect(request.totalAmount).toBe(pool);
  expect(splitPool(request).reduce((sum, share) => sum + BigInt(share), 0n)).toBe(units);
});

test("a token without a price can't be split", () => {
  const request = draftRequestOf({ ...form, asset: { ...btc, priceUsd: null } });
  expect(() => splitPool(request)).toThrow("Invalid parameters: total=0, count=3");
});

test("typed days outside 1 to 30 become 1, and an even share needs a count", () => {
  expect(["", "12", "30", "45", "0", "x"].map(typedDaysOf)).toEqual([undefined, 12, 30, 1, 1, 1]);
  expect([evenShareOf("10", 3), evenShareOf("10", 0)]).toEqual(["3.33", "0.00"]);
});

test.each([
  [{}, undefined],
  [{ symbol: "USDC" }, "usd"],
  [{ symbol: "USDC", chainId: "base-sepolia" }, "usdc-base"],
  [{ symbol: "USDC", chainId: "solana-devnet" }, "usdc-solana"],
  [{ symbol: "BTC", chainId: "base-sepolia" }, "btc-base"],
  [{ symbol: "BTC", chainId: "solana-devnet" }, undefined],
  [{ chainId: "base-sepolia" }, "usdc-base"],
])("the parameters %j preselect %s", (params, id) => {
  const options = buildLuckyDrawTokenOptions({ hasEVM: true, hasSolana: true });
  expect(findPreselected(options, params)?.id).toBe(id);
});

test.each([
  ["40", usdc, "enough"],
  ["60", usdc, "move"],
  ["80", usdc, "insufficient"],
  ["60", btc, "insufficient"],
  ["10", { ...btc, balanceUsd: null }, "unknown"],
  ["", { ...btc, balanceUsd: null }, "enough"],
])("with 30 USDC on Base and 50 on Solana, $%s in %j is %s", (amount, asset, funds) => {
  const bridge = calculateBridgeInfo(
    { chainId: "solana-devnet", isUsdc: asset === usdc, amount },
    { baseBalanceUsd: "30", solanaBalanceUsd: "50" },
  );
  expect(fundsFor(amount, asset, bridge)).toBe(funds);
});
