import { router } from "expo-router";
import { useAtomValue } from "jotai";
import { useEffect, useState } from "react";
import { logger } from "@/core/logger";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { getDefaultChainId, getSolanaChainId } from "@/wallet/chains";
import { AccountSummary } from "../AccountSummary";
import type { ActionButtonProps } from "../ActionButton";
import { useHeldToken } from "../history/historyFilter";
import { WalletHistoryList } from "../history/WalletHistoryList";
import { hasVisitedFiatHistoryAtom } from "../onramperPersist";
import { useShowTokenDetailSheet } from "../TokenDetailSheet";
import { useShowUsdcSelector } from "./UsdcSelector";
import { usdcViewsOf, type UsdcOption } from "./usdcViews";

const log = logger.child({ component: "CashAccountContent" });

export function CashAccountContent() {
  const { t } = useTranslation("accountDetail");
  const [option, setOption] = useState<UsdcOption>("total");
  const portfolio = usePortfolio();
  const { label, icon, chainId, balanceUsd } = usdcViewsOf(portfolio)[option];
  const showSelector = useShowUsdcSelector({ selectedOption: option, onSelect: setOption });
  const showTokenDetail = useShowTokenDetailSheet();
  const actions = useCashActions(chainId);

  const tokens = {
    base: useHeldToken(getDefaultChainId(), "USDC"),
    solana: useHeldToken(getSolanaChainId(), "USDC"),
  };
  const evmUsdcAddress = tokens.base.data?.token;
  const solanaUsdcAddress = tokens.solana.data?.token;
  useEffect(() => {
    log.debug("CashAccountContent", { selectedUsdc: option, evmUsdcAddress, solanaUsdcAddress });
  }, [option, evmUsdcAddress, solanaUsdcAddress]);

  return (
    <WalletHistoryList
      tokens={option === "total" ? Object.values(tokens) : [tokens[option]]}
      refetchBalances={portfolio.refetch}
      header={
        <AccountSummary
          chip={{
            icon,
            symbol: "USDC",
            selector: { name: `USDC, ${t("selectAccount")}: ${label}`, onPress: showSelector },
          }}
          label={t("availableUsdc")}
          onInfoPress={() => showTokenDetail("USDC")}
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
