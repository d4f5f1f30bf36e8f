import type { ReactNode } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { GoBackButton } from "@/ui/GoBackButton";
import { Loaded } from "@/ui/Loaded";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { SwapOrderHero, TxDetailHero } from "./heroes";
import type { TxDetail } from "./model";
import { TxDetailSection } from "./sections";
import { SectionBand } from "./TxDetailInfoRow";
import { useTxDetail } from "./useTxDetail";

export function TxDetailScreen() {
  const { id = "", accountAddress } = useRouteParams();
  const read = useTxDetail(id, accountAddress);
  return (
    <SafeArea className="bg-background" header={<Header title={read.data?.title} />}>
      <Loaded
        read={read}
        loading={
          <Centred>
            <Spinner size={20} />
          </Centred>
        }
        none={<NotFound />}
      >
        {(detail) => (
          <>
            <Hero detail={detail} />
            <SectionBand />
            <TxDetailSection detail={detail} />
          </>
        )}
      </Loaded>
    </SafeArea>
  );
}

const Centred = ({ children }: { children: ReactNode }) => (
  <View className="flex-1 items-center justify-center gap-2 px-8 pb-14">{children}</View>
);

function Header({ title }: { title: string | undefined }) {
  return (
    <View className="h-14 flex-row items-center gap-2 px-4">
      <GoBackButton className="size-10" />
      {!!title && (
        <ThemedText
          role="heading"
          type="Body/MD/Semi-bold"
          numberOfLines={1}
          className="shrink grow text-center text-neutral-900"
        >
          {title}
        </ThemedText>
      )}
      {/* Balances the button, and gives its room to a long title first. */}
      <View className="w-10 shrink-[1000]" />
    </View>
  );
}

function Hero({ detail }: { detail: TxDetail }) {
  const { t } = useTranslation();
  if (detail.variant === "SWAP_ORDER") return <SwapOrderHero {...detail} />;
  const move = detail.variant === "ON_CHAIN_TRANSFER" ? detail.cctp : null;
  const description =
    move &&
    t("accountDetail.txDetail.hero.cctp", {
      from: move.fromNetwork ?? "--",
      to: move.toNetwork ?? "--",
    });
  return <TxDetailHero {...detail} description={description} />;
}

function NotFound() {
  const { t } = useTranslation("accountDetail.txDetail.notFound");
  return (
    <Centred>
      <ThemedText type="Heading/SM/Semi-bold" className="text-center text-neutral-900">
        {t("title")}
      </ThemedText>
      <ThemedText type="Body/SM/Regular" className="text-center leading-5 text-neutral-600">
        {t("description")}
      </ThemedText>
    </Centred>
  );
}
