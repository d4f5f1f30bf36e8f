import { useState } from "react";
import { ScrollView, useWindowDimensions, View } from "react-native";
import { CardCarousel } from "@/ui/carousel/CardCarousel";
import { ImageCarousel } from "@/ui/carousel/ImageCarousel";
import { ParallaxCarousel } from "@/ui/carousel/ParallaxCarousel";
import { CarouselCard } from "@/ui/CarouselCard";
import { IcDollarCircle } from "@/ui/icons/icDollarCircle";
import { ThemedText } from "@/ui/ThemedText";

const accounts = ["Cash account", "Card account", "Growth account", "Savings"];
const banners = ["Invite a friend", "Become an ambassador"];
const cards = [
  { title: "Send", content: "To anybody with an e-mail address", color: "bg-primary-100" },
  { title: "Spend", content: "With a card in your phone" },
  { title: "Earn", content: "Every day", color: "bg-success-100" },
  { title: "Draw", content: "Every Friday", color: "bg-warning-100" },
  { title: "Swap", content: "One token for another" },
];

/** An inline picture, so that the page needs no network. */
const picture = (from: string, to: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="390" height="200"><linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><rect width="390" height="200" fill="url(#g)"/></svg>`,
  )}`;
const images = [
  { uri: picture("#ff006e", "#8338ec"), title: "Friday draw" },
  { uri: picture("#3a86ff", "#34c759") },
  { uri: picture("#ffbe0b", "#ff006e"), title: "Jackpot" },
];

export default function Carousels() {
  const { width } = useWindowDimensions();
  const [settled, setSettled] = useState<number>();
  return (
    <ScrollView className="bg-neutral-100" contentContainerClassName="gap-6 py-4">
      <View testID="accounts">
        <ParallaxCarousel
          data={accounts}
          width={width * 0.8}
          height={210}
          loop={false}
          onSnapToItem={setSettled}
          renderItem={({ item }) => (
            <CarouselCard
              headerIcon={IcDollarCircle}
              headerTitle={item}
              content="$12,480.55"
              actionText="Add money"
              actionDescription="From your bank, a card or another wallet"
              actionIcon="icPlus"
            />
          )}
        />
        <ThemedText className="px-4 pt-3">Settled on: {settled ?? "none yet"}</ThemedText>
      </View>

      <ParallaxCarousel
        data={banners}
        height={60}
        loop={false}
        showPagination
        paginationClassName="self-center"
        renderItem={({ item }) => (
          <View className="mx-4 flex-1 justify-center rounded-2xl bg-white px-4">
            <ThemedText type="Body/MD/Semi-bold">{item}</ThemedText>
          </View>
        )}
      />

      <View testID="cards">
        <CardCarousel cards={cards} height={120} paginationClassName="self-center" />
      </View>
      <ImageCarousel
        images={images}
        height={160}
        autoPlay
        defaultIndex={2}
        paginationClassName="self-center"
      />
    </ScrollView>
  );
}
