import { useScreenSize } from "@/device/screenSize";
import { GrowthAccountCard } from "@/features/accounts/growth/GrowthAccountCard";
import { ParallaxCarousel } from "@/ui/carousel/ParallaxCarousel";
import { BitcoinCard, CashCard, PointsCard, StocksCard } from "./accountCards";

const cards = [
  <CashCard key="cash" />,
  <BitcoinCard key="bitcoin" />,
  <StocksCard key="stocks" />,
  <GrowthAccountCard key="growth" vaultIndex={0} />,
  <PointsCard key="points" />,
];

export function AccountCarousel() {
  const { width } = useScreenSize();
  return (
    <ParallaxCarousel
      data={cards}
      renderItem={({ item }) => item}
      width={0.8 * width}
      height={210}
      loop={false}
      className="overflow-hidden"
    />
  );
}
