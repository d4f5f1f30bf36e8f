import { View } from "react-native";
import { MainButton } from "@/features/card/widgets/MainButton";
import { useTranslation } from "@/i18n/i18n";
import { CheckCircleFill } from "@/ui/icons/checkCircleFill";
import { ThemedText } from "@/ui/ThemedText";
import { StepPage } from "../flow/StepPage";
import { useFinish } from "./useFinish";

const sections = [
  "personalDetails",
  "address",
  "occupationAndCardUse",
  "verification",
  "uploadProofOfIdentity",
  "takeSelfie",
] as const;

export function ReviewPage() {
  const { t } = useTranslation("cardApplication.review");
  const { finish, isSubmitting } = useFinish();
  return (
    <StepPage
      step="review"
      title={t("title")}
      description={t("description")}
      action={<MainButton label={t("buttons.submit")} loading={isSubmitting} onPress={finish} />}
    >
      <View className="gap-3">
        {sections.map((name) => (
          <ReviewSection key={name} title={t(`sections.${name}`)} />
        ))}
      </View>
    </StepPage>
  );
}

const ReviewSection = ({ title }: { title: string }) => (
  <View className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-4">
    <CheckCircleFill className="size-6 text-success-500" />
    <ThemedText type="Heading/XSM/Semi-bold" className="flex-1 text-neutral-900">
      {title}
    </ThemedText>
  </View>
);
