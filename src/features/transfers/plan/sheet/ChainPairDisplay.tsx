import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { Image } from "@/ui/Image";
import { ThemedText } from "@/ui/ThemedText";
import base from "../../../../../assets/chains/base.svg";
import solana from "../../../../../assets/chains/solana.svg";

const names: Partial<Record<string, string>> = {
  ETHEREUM: "Ethereum",
  BASE_MAINNET: "Base",
  BASE_SEPOLIA: "Base Sepolia",
  SOLANA: "Solana",
  SOLANA_DEVNET: "Solana Devnet",
};

/** Shows the source and destination chain, given by their backend names. */
export function ChainPairDisplay({
  sourceChain,
  destChain,
}: {
  sourceChain: string;
  destChain: string;
}) {
  const { t } = useTranslation();
  return (
    <View className="flex-row">
      <Chain caption={t("transferPlan.chain.from")} chain={sourceChain} />
      <View className="w-9 items-center justify-center">
        <ChevronRight width={10} height={10} strokeWidth={3} className="text-neutral-600" />
      </View>
      <Chain caption={t("transferPlan.chain.to")} chain={destChain} />
    </View>
  );
}

function Chain({ caption, chain }: { caption: string; chain: string }) {
  const picture = chain === "SOLANA" || chain === "SOLANA_DEVNET" ? solana : base;
  return (
    <View className="flex-1 flex-row items-center gap-2 rounded-2xl bg-neutral-100 px-2 py-3">
      <View className="size-8 items-center justify-center rounded-full bg-white">
        <Image source={picture} className="size-5" />
      </View>
      <View className="flex-1">
        <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
          {caption}
        </ThemedText>
        <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
          {names[chain]}
        </ThemedText>
      </View>
    </View>
  );
}
