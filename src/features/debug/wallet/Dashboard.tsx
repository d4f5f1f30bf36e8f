import { Portal } from "@rn-primitives/portal";
import { router } from "expo-router";
import { useId, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { analyticsService } from "@/core/analytics/analyticsService";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { rawMessageOf } from "@/core/api/errors";
import { DEFAULT_ETHEREUM_ACCOUNTS } from "@/core/constants";
import { keyService } from "@/core/keys/keyService";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import type { Wallet } from "@/core/keys/model";
import { useTranslation } from "@/i18n/i18n";
import { IcPlus } from "@/ui/icons/icPlus";
import { Pressable } from "@/ui/Pressable";
import { Dialog } from "../Dialog";
import { Field, Note, Page, Section } from "../widgets";
import { WalletSummary } from "./cards";
import { Header } from "./Header";
import { Menu } from "./Menu";
import { plainAlert } from "./modals";
import { useWalletBalances } from "./useWalletBalances";
import { useZeroDev } from "./useZeroDev";

export function Dashboard() {
  useScreenTracking("Dashboard");
  const { t } = useTranslation("dashboard");
  const { wallets, walletsState } = useKeyState();
  const [isNaming, setIsNaming] = useState(false);
  const { bottom } = useSafeAreaInsets();
  const portal = useId();

  function startCreation() {
    analyticsService.logUserAction("wallet_creation_modal_opened", { from: "dashboard" });
    setIsNaming(true);
  }

  const addButton = (
    <Menu
      aria-label="Add a wallet"
      className="mb-4 size-14 self-center rounded-full"
      place={{ bottom: bottom + 84, alignSelf: "center" }}
      items={[
        [t("createNewWallet"), startCreation],
        [t("importWallet"), () => router.push("/debug/import-wallet")],
      ]}
    >
      <IcPlus className="size-6" />
    </Menu>
  );
  return (
    <Page header={<Header />} bottomAction={addButton} keyboardAwareScroll={false}>
      {walletsState === "failed" && wallets.length === 0 && (
        <Note tone="error" lines={["The wallets can't be read at the moment."]} />
      )}
      {wallets.map((wallet) => (
        <WalletCard key={wallet.walletId} wallet={wallet} />
      ))}
      <Portal name={portal}>
        <NameDialog visible={isNaming} onClose={() => setIsNaming(false)} />
      </Portal>
    </Page>
  );
}

function WalletCard({ wallet }: { wallet: Wallet }) {
  const { t } = useTranslation("walletCard");
  const { scwAddress } = useZeroDev(wallet);
  const balances = useWalletBalances(scwAddress);
  const params = { wallet: JSON.stringify(wallet) };
  return (
    <Section>
      {/* It lies behind the content, because the address is a button too and buttons don't nest. */}
      <Pressable
        role="button"
        aria-label={wallet.walletName || t("unnamedWallet")}
        style={StyleSheet.absoluteFill}
        className="rounded-2xl active:bg-neutral-200"
        onPress={() => router.push({ pathname: "/debug/wallet-details", params })}
      />
      <View pointerEvents="box-none" className="gap-3">
        <WalletSummary walletName={wallet.walletName} scwAddress={scwAddress} balances={balances} />
      </View>
    </Section>
  );
}

function NameDialog({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { t } = useTranslation("dashboard");
  const [name, setName] = useState("");

  async function create() {
    if (!name.trim()) return plainAlert(t("enterWalletNamePrompt"));
    const length = { wallet_name_length: name.length };
    analyticsService.logWalletEvent("creation_started", length);
    try {
      await keyService.createWallet({ walletName: name, accounts: DEFAULT_ETHEREUM_ACCOUNTS });
      analyticsService.logWalletEvent("creation_completed", {
        wallet_name: name,
        account_count: 1,
      });
      onClose();
      setName("");
    } catch (error) {
      const reason = rawMessageOf(error, "Unknown error");
      analyticsService.logWalletEvent("creation_failed", { error: reason, ...length });
      plainAlert(t("creationFailedError"));
      console.error("Failed to create wallet:", error);
    }
  }

  if (!visible) return null;
  return (
    <Dialog
      title={t("modalTitle")}
      closeLabel={t("cancelButton")}
      onClose={onClose}
      confirm={{ label: t("createButton"), onPress: () => void create() }}
    >
      <Field placeholder={t("walletNamePlaceholder")} value={name} onChangeText={setName} />
    </Dialog>
  );
}
