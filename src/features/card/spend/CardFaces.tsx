import { View } from "react-native";
import { useScreenSize } from "@/device/screenSize";
import { ParallaxCarousel } from "@/ui/carousel/ParallaxCarousel";
import type { IssuedCard } from "../data/model";
import { Card } from "../widgets/Card";
import { CARD_HEIGHT, CARD_WIDTH } from "../widgets/CardArtwork";

const Face = ({ card }: { card: IssuedCard | null | undefined }) => (
  <View className="px-4">
    <Card last4={card?.last4} status={card?.status} />
  </View>
);

interface CardFacesProps {
  cards: IssuedCard[];
  /** Shown while the list is empty. */
  currentCard: IssuedCard | null | undefined;
  index: number;
  onSelect: (index: number) => void;
}

export function CardFaces({ cards, currentCard, index, onSelect }: CardFacesProps) {
  const { width } = useScreenSize();
  if (cards.length <= 1) return <Face card={cards[0] ?? currentCard} />;
  return (
    <ParallaxCarousel
      // The carousel keeps its own position, which must follow the selection when cards come or go.
      key={cards.length}
      defaultIndex={index}
      data={cards}
      renderItem={({ item }) => <Face card={item} />}
      width={width}
      height={((width - 32) * CARD_HEIGHT) / CARD_WIDTH}
      loop={false}
      showPagination
      paginationClassName="justify-center pb-0 pt-3"
      onSnapToItem={onSelect}
    />
  );
}
