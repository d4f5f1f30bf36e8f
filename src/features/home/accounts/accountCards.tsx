import { router } from "expo-router";
import { useUserAccount } from "@/core/userAccount";
import type { AccountDetailTab } from "@/features/accounts/AccountDetailScreen";
import { useStockAccountSummary } from "@/features/accounts/stocks/useStockAccountSummary";
import { formatPoints, formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { CryptoIcon } from "@/i18n/tokens";
import { AvatarGroup } from "@/ui/AvatarGroup";
import { CarouselCard } from "@/ui/CarouselCard";
import { ZorviLogo } from "@/ui/icons/ZorviLogo";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { getDefaultChainId } from "@/wallet/chains";
import stocksIcon from "../../../../assets/tokens/stocks.svg";

const openAccount = (tab: AccountDetailTab) =>
  router.push({ pathname: "/account/account-detail", params: { tab } });

function useCardTexts(card: "cash" | "bitcoin" | "stocks" | "points") {
  const { t } = useTranslation("home.carousel");
  return {
    headerTitle: t(`${card}.title`),
    actionText: t(`${card}.actionText`),
    actionDescription: t(`${card}.actionDesc`),
  };
}

export function CashCard() {
  const { totalUsdcBalance } = usePortfolio();
  return (
    <CarouselCard
      {...useCardTexts("cash")}
      headerIcon={CryptoIcon.USDC}
      content={formatUsdValueOrPlaceholder(totalUsdcBalance)}
      onPress={() => openAccount("cash")}
      actionIcon="icPlus"
      actionOnPress={() => router.push("/account/wallet/deposit")}
    />
  );
}

export function BitcoinCard() {
  const { btc } = usePortfolio();
  const params = { token: "BTC", chainId: getDefaultChainId() };
  return (
    <CarouselCard
      {...useCardTexts("bitcoin")}
      headerIcon={CryptoIcon.BTC}
      content={formatUsdValueOrPlaceholder(btc?.balanceUsd)}
      onPress={() => openAccount("bitcoin")}
      actionIcon="chevronRight"
      actionOnPress={() => router.push({ pathname: "/account/swap/buy", params })}
    />
  );
}

const stockPictures = (["NVDAX", "TSLAX", "SPYX", "GLDX"] as const).map((symbol) => ({
  src: CryptoIcon[symbol],
  fallback: symbol,
}));

export function StocksCard() {
  const { totalBalanceUsd, hasAnyBalance } = useStockAccountSummary();
  const hasNone = totalBalanceUsd !== undefined && !hasAnyBalance;
  return (
    <CarouselCard
      {...useCardTexts("stocks")}
      headerIcon={stocksIcon}
      headerRight={
        hasAnyBalance && (
          <AvatarGroup
            avatars={stockPictures}
            size="sm"
            max={5}
            className="border-white"
            overlapClassName="-ml-4"
          />
        )
      }
      content={
        hasNone ? (
          <AvatarGroup avatars={stockPictures} />
        ) : (
          formatUsdValueOrPlaceholder(totalBalanceUsd)
        )
      }
      onPress={() => openAccount("stock")}
      actionIcon="chevronRight"
      actionOnPress={() => openAccount("stock")}
    />
  );
}

export function PointsCard() {
  const { t } = useTranslation();
  const total = useUserAccount().points?.totalPoint;
  return (
    <CarouselCard
      {...useCardTexts("points")}
      headerIcon={ZorviLogo}
      content={total ? `${formatPoints(total)} ${t("common.pts")}` : "--"}
      onPress={() => openAccount("points")}
      actionIcon="chevronRight"
      actionOnPress={() => router.push("/earn")}
    />
  );
}
