import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { IcTransfer } from "@/ui/icons/icTransfer";
import { RoundButton } from "@/ui/RoundButton";
import { ThemedText } from "@/ui/ThemedText";

interface AccountPairProps {
  from: string;
  to: string;
  onSwap: () => void;
  disabled: boolean;
}

/** Where the money comes from and where it goes, with a button on the seam that swaps the two. */
export function AccountPair({ from, to, onSwap, disabled }: AccountPairProps) {
  const { t } = useTranslation("growth.transfer");
  return (
    <View className="justify-center gap-2">
      <AccountCard label={t("from")} name={from} />
      <AccountCard label={t("to")} name={to} />
      <RoundButton
        aria-label={t("swapDirection")}
        disabled={disabled}
        onPress={onSwap}
        className="absolute right-4 border-4 border-white bg-neutral-200"
      >
        <IcTransfer className="size-4 text-neutral-900" />
      </RoundButton>
    </View>
  );
}

function AccountCard({ label, name }: { label: string; name: string }) {
  return (
    <View className="gap-1 rounded-2xl bg-neutral-100 p-4">
      <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
        {label}
      </ThemedText>
      <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
        {name}
      </ThemedText>
    </View>
  );
}
