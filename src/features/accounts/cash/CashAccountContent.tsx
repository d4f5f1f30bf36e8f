import { router } from "expo-router";
import { useAtomValue } from "jotai";
import { useMemo, useState } from "react";
import { logger } from "@/core/logger";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { useWalletAddresses } from "@/wallet/addresses";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { AccountSummary } from "../AccountSummary";
import type { ActionButtonProps } from "../ActionButton";
import { WalletHistoryList } from "../history/WalletHistoryList";
import { hasVisitedFiatHistoryAtom } from "../onramperPersist";
import { useShowTokenDetailSheet } from "../TokenDetailSheet";
import { useShowUsdcSelector } from "./UsdcSelector";
import { cashHistoryFilter, usdcViewsOf, type UsdcOption } from "./usdcViews";

const log = logger.child({ component: "CashAccountContent" });

export function CashAccountContent() {
  const { t } = useTranslation("accountDetail");
  const [option, setOption] = useState<UsdcOption>("total");
  const portfolio = usePortfolio();
  const { evmAddress, solanaAddress } = useWalletAddresses();
  const views = usdcViewsOf(portfolio);
  const { label, icon, chainId, balanceUsd, tokenAddress } = views[option];
  const showSelector = useShowUsdcSelector({ selectedOption: option, onSelect: setOption });
  const showTokenDetail = useShowTokenDetailSheet();
  const actions = useCashActions(chainId);

  const evmUsdcAddress = views.base.tokenAddress;
  const solanaUsdcAddress = views.solana.tokenAddress;
  const filter = useMemo(() => {
    log.debug("CashAccountContent", { selectedUsdc: option, evmUsdcAddress, solanaUsdcAddress });
    return cashHistoryFilter(option, {
      base: { wallet: evmAddress, token: evmUsdcAddress },
      solana: { wallet: solanaAddress, token: solanaUsdcAddress },
    });
  }, [option, evmAddress, solanaAddress, evmUsdcAddress, solanaUsdcAddress]);

  return (
    <WalletHistoryList
      filter={filter}
      refetchBalances={portfolio.refetch}
      header={
        <AccountSummary
          chip={{
            icon,
            symbol: "USDC",
            selector: { name: `USDC, ${t("selectAccount")}: ${label}`, onPress: showSelector },
          }}
          label={t("availableUsdc")}
          onInfoPress={() => tokenAddress && showTokenDetail("USDC", tokenAddress)}
          balance={formatUsdValueOrPlaceholder(balanceUsd)}
          actions={actions}
        />
      }
    />
  );
}

/** An empty `chainId` leaves the choice of the chain to the next screen. */
function useCashActions(chainId = ""): ActionButtonProps[] {
  const { t } = useTranslation("accountDetail");
  const showBadge = !useAtomValue(hasVisitedFiatHistoryAtom);
  const usdc = { chainId, symbol: "USDC" };
  return [
    {
      icon: "icPlus",
      label: t("addMoney"),
      showBadge,
      onPress: () => router.push({ pathname: "/account/wallet/deposit", params: { chainId } }),
    },
    {
      icon: "arrowDown",
      label: t("withdraw"),
      showBadge,
      onPress: () => router.push({ pathname: "/account/wallet/withdraw", params: usdc }),
    },
    { icon: "icSend", label: t("send"), onPress: () => router.push("/account/send") },
    {
      icon: "icTicketBold",
      label: t("luckyDraw"),
      isDark: false,
      onPress: () => router.push({ pathname: "/luckydraw/create", params: usdc }),
    },
  ];
}
