import { router } from "expo-router";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { Deposit } from "@/ui/icons/deposit";
import { Withdraw } from "@/ui/icons/withdraw";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { ChainId } from "@/wallet/chains";

interface AccountActionsSheetProps {
  chainId: ChainId;
  symbol?: string | undefined;
  onDismiss: () => void;
}

const actions = [
  { Icon: Deposit, label: "deposit", pathname: "/account/wallet/deposit" },
  { Icon: Withdraw, label: "withdraw", pathname: "/account/wallet/withdraw" },
] as const;

export function AccountActionsSheet({ chainId, symbol, onDismiss }: AccountActionsSheetProps) {
  const { t } = useTranslation("accountDetail");
  return (
    <View className="pb-4">
      {actions.map(({ Icon, label, pathname }) => (
        <Pressable
          key={label}
          role="button"
          onPress={() => {
            onDismiss();
            router.push({ pathname, params: { chainId, ...(symbol && { symbol }) } });
          }}
          className="flex-row items-center gap-3 py-3 active:opacity-60"
        >
          <View className="size-10 items-center justify-center rounded-full bg-neutral-100">
            <Icon className="size-5 text-neutral-900" />
          </View>
          <ThemedText type="Body/MD/Semi-bold" className="flex-1 text-neutral-900">
            {t(label)}
          </ThemedText>
          <ChevronRight className="size-4 text-neutral-600" />
        </Pressable>
      ))}
    </View>
  );
}

export function useShowAccountActionsSheet() {
  const { showBottomSheet } = useGlobalModal();
  return (chainId: ChainId, symbol?: string) =>
    void showBottomSheet({
      component: AccountActionsSheet,
      props: { chainId, symbol },
      options: { enableDynamicSizing: true, enablePanDownToClose: true, hideCloseButton: true },
    });
}
