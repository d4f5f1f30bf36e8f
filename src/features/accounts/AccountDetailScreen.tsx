import { router } from "expo-router";
import { useEffect, useState, type ReactNode } from "react";
import { logger } from "@/core/logger";
import { useProfile } from "@/core/profile";
import { useTranslation, type TextKey } from "@/i18n/i18n";
import { HorizontalTabs } from "@/ui/HorizontalTabs";
import { IcQrCode } from "@/ui/icons/icQrCode";
import { IcScan } from "@/ui/icons/icScan";
import { MoreButton } from "@/ui/MoreButton";
import { RoundButton } from "@/ui/RoundButton";
import { useRouteParams } from "@/ui/useRouteParams";
import { getDefaultChainId } from "@/wallet/chains";
import { useShowAccountActionsSheet } from "./AccountActionsSheet";
import { AccountFrame } from "./AccountFrame";
import { BitcoinAccountContent } from "./bitcoin/BitcoinAccountContent";
import { CashAccountContent } from "./cash/CashAccountContent";
import { GrowthAccountContent } from "./growth/GrowthAccountContent";
import { PointsAccountContent } from "./points/PointsAccountContent";
import { StockAccountContent } from "./stocks/StockAccountContent";

const log = logger.child({ screen: "AccountDetail" });

const tabOrder = ["cash", "bitcoin", "stock", "growth-1", "points"] as const;
export type AccountDetailTab = (typeof tabOrder)[number];

const tabs: Record<AccountDetailTab, { label: TextKey; content: ReactNode; actions?: ReactNode }> =
  {
    cash: {
      label: "accountDetail.cashAccount",
      content: <CashAccountContent />,
      actions: <QrButtons />,
    },
    bitcoin: {
      label: "accountDetail.bitcoinAccount",
      content: <BitcoinAccountContent />,
      actions: <BitcoinMenuButton />,
    },
    stock: { label: "accountDetail.stockAccount", content: <StockAccountContent /> },
    "growth-1": {
      label: "accountDetail.growthAccount1",
      content: <GrowthAccountContent vaultIndex={0} />,
    },
    points: { label: "accountDetail.pointsBalance", content: <PointsAccountContent /> },
  };

export function AccountDetailScreen() {
  const { t } = useTranslation();
  const { tab: routeTab } = useRouteParams();
  const requestedTab = tabOrder.find((tab) => tab === routeTab);
  const [activeTab, setActiveTab] = useState<AccountDetailTab>(requestedTab ?? "cash");
  useEffect(() => {
    if (requestedTab) setActiveTab(requestedTab);
  }, [requestedTab]);
  log.debug("Account detail screen", { activeTab, routeTab });

  return (
    <AccountFrame title={t("accountDetail.title")} actions={tabs[activeTab].actions}>
      <HorizontalTabs
        tabs={tabOrder.map((id) => ({ id, value: id, label: t(tabs[id].label) }))}
        activeTab={activeTab}
        onTabPress={setActiveTab}
      />
      {tabs[activeTab].content}
    </AccountFrame>
  );
}

const smallButton = { hitSlop: 6, className: "size-8 bg-neutral-200" };

function QrButtons() {
  const { t } = useTranslation("accountDetail");
  const { profile } = useProfile();
  return (
    <>
      <RoundButton
        {...smallButton}
        aria-label={t("scanQrCode")}
        onPress={() => router.push("/account/send/qr-scanner")}
      >
        <IcScan className="size-4 text-neutral-900" />
      </RoundButton>
      {/* The code holds the e-mail address, by which nobody could find this user. */}
      {!profile?.emailSearchDisabled && (
        <RoundButton
          {...smallButton}
          aria-label={t("showQrCode")}
          onPress={() => router.push("/account/send/qr-display")}
        >
          <IcQrCode className="size-4 text-neutral-900" />
        </RoundButton>
      )}
    </>
  );
}

function BitcoinMenuButton() {
  const showActions = useShowAccountActionsSheet();
  return <MoreButton onPress={() => showActions(getDefaultChainId(), "BTC")} />;
}
