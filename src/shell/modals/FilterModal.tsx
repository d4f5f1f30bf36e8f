import { useRouter } from "expo-router";
import { useEffect, useState } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { CheckCircleFill } from "@/ui/icons/checkCircleFill";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { Pressable } from "@/ui/Pressable";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";

interface Option {
  id: string;
  label: string;
}

/** A sample screen. Nothing opens it or uses its result. */
export function FilterModal() {
  const { t } = useTranslation("filterModal");
  const router = useRouter();
  const { showBottomSheet } = useGlobalModal();
  const { category: initial } = useRouteParams<{ category?: string }>();

  const [categories] = useState<Option[]>(() => [
    { id: "electronics", label: t("categories.electronics") },
    { id: "clothing", label: t("categories.clothing") },
    { id: "food", label: t("categories.food") },
    { id: "books", label: t("categories.books") },
  ]);
  const [priceRanges] = useState<Option[]>(() => [
    { id: "0-50", label: t("priceRanges.range1") },
    { id: "50-100", label: t("priceRanges.range2") },
    { id: "100-500", label: t("priceRanges.range3") },
    { id: "500+", label: t("priceRanges.range4") },
  ]);
  const [category, setCategory] = useState(() =>
    categories.find(({ id }) => id === "electronics" && id === initial),
  );
  const [price, setPrice] = useState<Option>();

  const [isApplied, setIsApplied] = useState(false);
  useEffect(() => {
    if (!isApplied) return undefined;
    const timer = setTimeout(() => router.back(), 1000);
    return () => clearTimeout(timer);
  }, [isApplied, router]);

  const apply = () => {
    showBottomSheet({
      title: t("appliedTitle"),
      message: t("appliedMessage", {
        category: category?.label ?? t("allCategories"),
        price: price?.label ?? t("allPrices"),
      }),
      options: { snapPoints: ["25%"], initialSnapIndex: 0 },
    });
    setIsApplied(true);
  };
  const reset = () => {
    setCategory(undefined);
    setPrice(undefined);
  };

  return (
    <SafeArea
      className="bg-background"
      header={
        <NavigationHeader className="justify-between">
          <ThemedText role="heading" type="Heading/SM/Semi-bold">
            {t("title")}
          </ThemedText>
        </NavigationHeader>
      }
      bottomAction={
        <BottomAction className="flex-row gap-3">
          <Button variant="outline" size="lg" className="flex-1" onPress={reset}>
            <Text>{t("resetButton")}</Text>
          </Button>
          <Button size="lg" className="flex-1" disabled={isApplied} onPress={apply}>
            <Text>{t("applyButton")}</Text>
          </Button>
        </BottomAction>
      }
    >
      <View className="gap-6 px-4 py-4">
        <Section
          title={t("categoryTitle")}
          options={categories}
          selected={category}
          onSelect={setCategory}
        />
        <Section
          title={t("priceRangeTitle")}
          options={priceRanges}
          selected={price}
          onSelect={setPrice}
        />
      </View>
    </SafeArea>
  );
}

interface SectionProps {
  title: string;
  options: Option[];
  selected: Option | undefined;
  onSelect: (option: Option) => void;
}

function Section({ title, options, selected, onSelect }: SectionProps) {
  return (
    <View role="radiogroup" aria-label={title} className="gap-2">
      <ThemedText type="Body/SM/Semi-bold" className="text-neutral-600">
        {title}
      </ThemedText>
      {options.map((option) => {
        const isSelected = option === selected;
        return (
          <Pressable
            key={option.id}
            role="radio"
            aria-checked={isSelected}
            onPress={() => onSelect(option)}
            className={`h-14 flex-row items-center justify-between rounded-2xl px-4 active:opacity-80 ${
              isSelected ? "bg-primary-100" : "bg-neutral-100"
            }`}
          >
            <ThemedText
              type={isSelected ? "Body/MD/Semi-bold" : "Body/MD/Regular"}
              className={isSelected ? "text-primary-700" : ""}
            >
              {option.label}
            </ThemedText>
            {isSelected && <CheckCircleFill className="size-6 text-primary" />}
          </Pressable>
        );
      })}
    </View>
  );
}
