import type { Address } from "viem";
import { formatTokenAmount } from "@/i18n/format";
import { useWalletAddresses } from "@/wallet/addresses";
import { getDefaultChainId } from "@/wallet/chains";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";
import { failureText } from "../../failure";
import { EVM_SWAP_FLOW } from "./evmSwap";
import { SwapPanel } from "./SwapPanel";
import { useSwapEvm } from "./useSwapEvm";
import { useSwapForm, type SwapToken } from "./useSwapForm";

const chainId = getDefaultChainId();

export function SwapPOC() {
  const { evmAddress } = useWalletAddresses();
  const { tokenRegistry } = useTokenSupported();
  const usdc = findToken(tokenRegistry, chainId, { symbol: "USDC" });
  const btc = findToken(tokenRegistry, chainId, { symbol: "BTC" });
  if (!evmAddress || !usdc || !btc) return null;
  return <EvmSwap owner={evmAddress} usdc={usdc} btc={{ ...btc, symbol: "BTC" }} />;
}

function EvmSwap({ owner, usdc, btc }: { owner: string; usdc: SwapToken; btc: SwapToken }) {
  const form = useSwapForm(usdc, btc);
  const { sell, buy } = form;
  const { quote, formatted, quoteError, ...swap } = useSwapEvm(
    {
      chainId,
      sellToken: sell.address as Address,
      buyToken: buy.address as Address,
      sellAmount: form.amount ?? 0n,
      userAddress: owner as Address,
    },
    form,
  );
  const bought = (units: bigint) => `${formatTokenAmount(units, buy.decimals)} ${buy.symbol}`;
  // A quote's price is in base units of both tokens.
  const rateOf = (price: string) =>
    (Number(price) * 10 ** (sell.decimals - buy.decimals)).toFixed(buy.decimals);

  return (
    <SwapPanel
      title="EVM Swap POC"
      flow={EVM_SWAP_FLOW}
      chainId={chainId}
      strategy={chainId.includes("sepolia") ? "Uniswap V3 (Testnet)" : "Aggregators (0x, 1inch)"}
      form={form}
      isQuoting={swap.isLoadingQuote}
      quoteLines={
        quote &&
        formatted && [
          `You will receive: ~${bought(quote.buyAmount)}`,
          `Rate: 1 ${sell.symbol} = ${rateOf(quote.price)} ${buy.symbol}`,
          `Min received: ${bought(quote.minBuyAmount)}`,
          `Price impact: ${formatted.priceImpact}`,
          `Route: ${formatted.route}`,
        ]
      }
      quoteError={quoteError ? failureText(quoteError) : undefined}
      canSwap={swap.canSwap}
      isExecuting={swap.isExecuting}
      hash={swap.executionResult?.hash}
      swapError={swap.executionError}
      onSwitch={form.switchDirection}
      onSwap={swap.executeSwap}
    />
  );
}
