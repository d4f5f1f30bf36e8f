import { Redirect } from "expo-router";
import { View } from "react-native";
import { useUpdateWishList, useWishListStatus } from "@/features/card/waitlist/queries";
import { MainButton } from "@/features/card/widgets/MainButton";
import { useTranslation } from "@/i18n/i18n";
import { Message } from "@/shell/Message";
import { useRouteParams } from "@/ui/useRouteParams";
import { GiftCardIllustration } from "../flow/illustrations";
import { StepPage } from "../flow/StepPage";

export function JoinWaitlistScreen() {
  const { t } = useTranslation("cardApplication.joinWaitlist");
  const { country, nationality } = useRouteParams<{ country: string; nationality: string }>();
  const { data: status, isError } = useWishListStatus();
  const { mutate, isPending } = useUpdateWishList();
  const hasJoined = !!status?.hasFilledWishList;

  if (!country || !nationality) return <Redirect href="/card-application/check-eligibility" />;

  return (
    <StepPage
      action={
        <MainButton
          label={t(hasJoined ? "joined" : "joinButton")}
          // Joining again does no harm, so a status that can't be read holds nobody back.
          disabled={(!status && !isError) || hasJoined}
          loading={isPending}
          onPress={() => mutate({ country, nationality })}
        />
      }
    >
      <View className="grow items-center justify-center gap-10 px-4 pb-4">
        <GiftCardIllustration />
        <Message type="Heading/MD/Semi-bold" title={t("title")} text={t("description")} />
      </View>
    </StepPage>
  );
}
