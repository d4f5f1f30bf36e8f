import { View } from "react-native";
import { handleOpenInBrowser } from "@/core/browser";
import { useTranslation } from "@/i18n/i18n";
import { getTokenDetailLink } from "@/i18n/tokens";
import { IcExternalLink } from "@/ui/icons/icExternalLink";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Pressable } from "@/ui/Pressable";
import { Separator } from "@/ui/Separator";
import { ThemedText } from "@/ui/ThemedText";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { getBlockExplorerAddressUrl, getDefaultChainId, type ChainId } from "@/wallet/chains";
import { isStockSymbol } from "@/wallet/tokens/stocks";

interface InfoContentProps {
  symbol: string;
  tokenAddress: string | undefined;
  chainId?: ChainId | undefined;
}

export function useShowTokenDetailSheet() {
  const { showBottomSheet } = useGlobalModal();
  return (symbol: string, tokenAddress?: string, chainId?: ChainId) =>
    void showBottomSheet({
      component: InfoContent,
      props: { symbol, tokenAddress, chainId },
      options: {
        snapPoints: [],
        initialSnapIndex: 0,
        enableDynamicSizing: true,
        enablePanDownToClose: true,
      },
    });
}

const namedTokens = ["SOL", "NVDAX", "AMZNX", "TSLAX", "SPYX", "GLDX"] as const;
const textNameOf = (symbol: string) =>
  symbol === "BTC" ? "cbBTC" : (namedTokens.find((known) => known === symbol) ?? "USDC");

/** What a token is, who issues it, and where to read more. */
export function InfoContent({ symbol, tokenAddress, chainId }: InfoContentProps) {
  const { t } = useTranslation("tokenDetail");
  if (symbol === "USDC") return <UsdcMultiChainContent />;
  return (
    <View className="gap-4 pb-2 pt-2">
      <ThemedText role="heading" type="Heading/SM/Semi-bold" className="pr-10 text-neutral-900">
        {t("title")}
      </ThemedText>
      <SingleChainSection
        title={t(`tokens.${textNameOf(symbol)}.name`)}
        description={t(isStockSymbol(symbol) ? "backedFiDescription" : "coinbaseDescription")}
        explorerUrl={
          tokenAddress && getBlockExplorerAddressUrl(chainId ?? getDefaultChainId(), tokenAddress)
        }
        detailLink={getTokenDetailLink(symbol)}
      />
    </View>
  );
}

function UsdcMultiChainContent() {
  const { t } = useTranslation("tokenDetail.tokens.USDC");
  const { usdc, solanaUsdc } = usePortfolio();
  const linksOf = (asset: typeof usdc) => ({
    explorerUrl: asset && getBlockExplorerAddressUrl(asset.chainId, asset.tokenAddress),
    detailLink: getTokenDetailLink("USDC"),
  });
  return (
    <View className="gap-4 pb-2 pt-6">
      <SingleChainSection
        title={t("baseTitle")}
        description={t("baseDescription")}
        {...linksOf(usdc)}
      />
      <Separator />
      <SingleChainSection
        title={t("solanaTitle")}
        description={t("solanaDescription")}
        {...linksOf(solanaUsdc)}
      />
    </View>
  );
}

interface SingleChainSectionProps {
  title: string;
  description: string;
  explorerUrl: string | null | undefined;
  detailLink: string | null;
}

function SingleChainSection({
  title,
  description,
  explorerUrl,
  detailLink,
}: SingleChainSectionProps) {
  const { t } = useTranslation("tokenDetail");
  return (
    <View className="gap-2">
      <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="text-neutral-900">
        {title}
      </ThemedText>
      <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
        {description}
      </ThemedText>
      <View className="flex-row flex-wrap gap-x-6">
        {!!explorerUrl && <LinkButton label={t("tokenContract")} url={explorerUrl} />}
        {!!detailLink && <LinkButton label={t("readMore")} url={detailLink} />}
      </View>
    </View>
  );
}

function LinkButton({ label, url }: { label: string; url: string }) {
  return (
    <Pressable
      role="link"
      onPress={() => void handleOpenInBrowser(url)}
      className="min-h-11 flex-row items-center gap-1 active:opacity-60"
    >
      <ThemedText type="Body/SM/Semi-bold" className="text-primary">
        {label}
      </ThemedText>
      <IcExternalLink className="size-4 text-primary" />
    </Pressable>
  );
}
