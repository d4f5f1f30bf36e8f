import { ScrollView, View } from "react-native";
import { AvatarGroup } from "@/ui/AvatarGroup";
import { Button } from "@/ui/Button";
import { Card, CardContent, CardDescription, CardFooter, CardHeader, CardTitle } from "@/ui/Card";
import { CarouselCard } from "@/ui/CarouselCard";
import { IcDollarCircle } from "@/ui/icons/icDollarCircle";
import { IcTrend } from "@/ui/icons/icTrend";
import { Image, ImageBackground } from "@/ui/Image";
import { NotchedCardBackground } from "@/ui/NotchedCardBackground";
import { Skeleton } from "@/ui/Skeleton";
import { ThemedText } from "@/ui/ThemedText";
import picture from "../../assets/splash.png";

export default function Cards() {
  return (
    <ScrollView className="bg-neutral-100" contentContainerClassName="gap-6 py-4">
      <View className="h-[236px]">
        <CarouselCard
          headerIcon={IcDollarCircle}
          headerTitle="Cash account"
          headerRight={
            <AvatarGroup size="xs" avatars={[{ fallback: "ann" }, { fallback: "Bob" }]} />
          }
          content="$12,480.55"
          actionText="Add money"
          actionDescription="From your bank, a card or another wallet"
          actionIcon="icPlus"
        />
      </View>
      <View className="h-[236px]">
        <CarouselCard
          headerIcon={IcTrend}
          headerTitle="一个名字特别长的增长账户，长到一行放不下，只好省略"
          content={<ThemedText type="Body/SM/Regular">An element of the caller's own</ThemedText>}
          actionText="立即存入"
          actionDescription="闲置资金每天都有收益，随时可以取出"
          actionIcon="arrowRight"
        />
      </View>

      <View className="mx-auto h-[200px] w-[343px]">
        <NotchedCardBackground width={343} height={200} />
        <View className="h-[76px] items-center justify-center">
          <ThemedText type="Body/SM/Semi-bold">Friday draw</ThemedText>
        </View>
        <View className="flex-1 items-center justify-center">
          <ThemedText type="Heading/LG/Semi-bold">$1,000</ThemedText>
        </View>
      </View>
      <View className="mx-auto h-[120px] w-[343px]">
        <NotchedCardBackground
          width={343}
          height={120}
          notchYRatio={0.5}
          notchRadius={16}
          borderRadius={24}
          fill="#e2c08c"
        />
      </View>

      <Card className="mx-4">
        <CardHeader>
          <CardTitle>Smart account</CardTitle>
          <CardDescription>The address that receives your payments on Base.</CardDescription>
        </CardHeader>
        <CardContent>
          <ThemedText>0x0c09A4D9…9dd9e8f</ThemedText>
        </CardContent>
        <CardFooter>
          <Button size="sm">
            <ThemedText type="Body/SM/Semi-bold">Copy</ThemedText>
          </Button>
        </CardFooter>
      </Card>

      <View className="mx-4 flex-row items-center gap-3 rounded-2xl bg-white p-4">
        <Skeleton className="size-10 rounded-full" />
        <View className="flex-1 gap-2">
          <Skeleton className="h-4 w-2/3" />
          <Skeleton className="h-3 w-1/3" />
        </View>
        <Skeleton className="h-4 w-16" />
      </View>

      <View className="mx-4 flex-row gap-3">
        {(["cover", "contain", "fill"] as const).map((fit) => (
          <Image
            key={fit}
            source={picture}
            contentFit={fit}
            className="h-16 flex-1 rounded-2xl bg-primary-100"
          />
        ))}
        <Image source={IcTrend} className="size-16 text-primary" />
      </View>
      <ImageBackground
        source={picture}
        contentFit="cover"
        className="mx-4 h-32 justify-end overflow-hidden rounded-2xl bg-neutral-900 p-4"
      >
        <ThemedText type="Body/MD/Semi-bold" className="text-white">
          Before a picture
        </ThemedText>
      </ImageBackground>
    </ScrollView>
  );
}
