import { useMaxAmount } from "@/features/transfers/bridge/useMaxAmount";
import { formatCurrency, formatTokenAmount, isPositive } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { joinTexts } from "@/i18n/joinTexts";
import { useChainAssets } from "@/wallet/balances/chainAssets";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { parseAmount } from "../engine/amounts";
import { useSwapQuote, useSwapRequest } from "../engine/queries";
import { useSwap } from "../engine/useSwap";
import { useSwapTokenPair } from "../engine/useSwapTokenPair";
import { useTradedToken } from "../tradedToken";
import {
  arrivingOf,
  isFairPrice,
  marketPriceOf,
  sellReferenceAmount,
  tokensToSell,
  unitPriceOf,
  USDC_DECIMALS,
} from "./conversions";
import { TradeForm } from "./TradeForm";
import { useAmountInput } from "./useAmountInput";

const formatUsdc = (units: bigint) => formatCurrency(formatTokenAmount(units, USDC_DECIMALS));

/** Sells bitcoin or a stock for USDC. */
export function SellTokenScreen() {
  const { t } = useTranslation();
  const token = useTradedToken();
  const { chainId, assetSymbol, displaySymbol, name } = token;
  const input = useAmountInput("token");
  const tokenPair = useSwapTokenPair({ chainId, sellSymbol: assetSymbol, buySymbol: "USDC" });

  const { btc } = usePortfolio();
  const asset = useChainAssets(chainId, [assetSymbol]).getToken(assetSymbol);
  const holding = token.isBitcoin ? btc : asset;
  const decimals = tokenPair?.sellDecimals ?? asset?.decimals ?? 8;
  const max = useMaxAmount({ balance: holding?.formattedBalance, decimals });

  const referenceAmount = sellReferenceAmount(decimals);
  const reference = useSwapQuote(useSwapRequest({ tokenPair, sellAmount: referenceAmount }));
  const dollarsPerToken = unitPriceOf(reference.data?.buyAmount, USDC_DECIMALS, referenceAmount);
  const tokens = input.isReversed
    ? tokensToSell(input.text, dollarsPerToken, chainId, decimals)
    : input.text;
  const sellLabel = t("swap.sellForAmount", { amount: `${tokens || "0"} ${displaySymbol}` });
  const priceUsd = asset?.priceUsd ?? holding?.priceUsd;
  const engine = useSwap({
    tokenPair,
    sellAmount: tokens,
    sellTokenPriceUsd: priceUsd,
    label: sellLabel,
  });
  const isFair = isFairPrice(engine.quote, reference, marketPriceOf(tokenPair, priceUsd, "1"));

  const units = parseAmount(tokens, decimals);
  const isInsufficient = holding != null && units > holding.balance;
  function findProblem() {
    if (isInsufficient) return t("swap.insufficientFunds");
    return isFair === false ? t("swap.unfairPrice") : undefined;
  }
  const isEstimating = reference.isLoading || engine.isLoadingQuote || engine.isLoadingFeePayment;
  function estimate() {
    const { quote, feePayment, feeConfigError } = engine;
    const isPriced = input.isReversed
      ? reference.data !== undefined
      : isFair !== undefined && !feeConfigError;
    if (isPositive(input.text) && !isPriced) return "--";
    if (input.isReversed) return `${tokens || "0"} ${displaySymbol}`;
    return formatUsdc(quote ? arrivingOf(quote, feePayment?.amount) : 0n);
  }

  return (
    <TradeForm
      side="sell"
      token={token}
      input={input}
      engine={{ ...engine, canSwap: engine.canSwap && isFair === true }}
      estimate={isEstimating ? undefined : estimate()}
      problem={findProblem()}
      balance={{
        label: joinTexts([name, t("swap.balance")]),
        text: `${holding?.formattedBalance ?? "--"} ${displaySymbol}`,
        max,
      }}
      isWaitingForBalance={!holding && units > 0n}
      actionLabel={input.isReversed ? sellLabel : t("swap.sellButton", { token: name })}
      amountsOf={({ actualBuyAmount, quote }) => ({
        amount: formatTokenAmount(quote.sellAmount, decimals),
        usd: formatUsdc(actualBuyAmount ?? quote.buyAmount),
      })}
    />
  );
}
