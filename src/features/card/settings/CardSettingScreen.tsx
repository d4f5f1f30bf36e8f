import { router } from "expo-router";
import { useAtom } from "jotai";
import { View } from "react-native";
import { logger } from "@/core/logger";
import { centsToDollars, dollarsToCents, formatCurrency } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsItem } from "@/ui/SettingsItem";
import { SettingsSwitch } from "@/ui/SettingsSwitch";
import { toast } from "@/ui/toast/toast";
import { useChoiceSheet } from "@/ui/useChoiceSheet";
import { DAILY, type CardUpdate } from "../data/model";
import { useUpdateCard } from "../data/mutations";
import { hideCancelledCardsAtom } from "../data/preferences";
import { useCard, useCardsList } from "../data/queries";
import { useShowReplaceCardSheet } from "./ReplaceCardSheet";

const log = logger.child({ screen: "CardSettingScreen" });

const LIMITS_IN_DOLLARS = [100, 500, 1000, 5000];

export function CardSettingScreen() {
  const { t } = useTranslation("spend.card");
  const { t: common } = useTranslation("common");
  const choose = useChoiceSheet();
  const showReplaceSheet = useShowReplaceCardSheet();
  const card = useCard().data;
  const cards = useCardsList().data;
  const { mutate } = useUpdateCard();
  const [hidesCancelled, setHidesCancelled] = useAtom(hideCancelledCardsAtom);

  const hasCancelled =
    !!cards && cards.length > 1 && cards.some(({ status }) => status === "canceled");
  const limit = formatCurrency(centsToDollars(card?.limit?.amount || 0));
  const isVirtual = card?.type === "virtual";

  const update = (change: CardUpdate, done: string) =>
    mutate(change, { onSuccess: () => toast.success(done) });

  const chooseLimit = () =>
    choose(
      {
        title: t("settings.selectLimit"),
        options: LIMITS_IN_DOLLARS.map((dollars) => `$${dollars}`),
        cancel: common("cancel"),
      },
      (index) => {
        const frequency = card?.limit?.frequency ?? DAILY;
        const amount = dollarsToCents(LIMITS_IN_DOLLARS[index]!);
        update({ limit: { amount, frequency } }, t("settings.limitUpdatedSuccess"));
      },
    );

  function toggleFreeze() {
    if (!card || card.status === "notActivated" || card.status === "canceled") return;
    if (card.status === "locked") update({ status: "active" }, t("settings.cardUnfrozenSuccess"));
    else update({ status: "locked" }, t("settings.cardFrozenSuccess"));
  }

  return (
    <SafeArea
      className="bg-neutral-100"
      header={<NavigationHeader type="back" title={t("settings.cardSettings")} />}
    >
      <View className="gap-4 px-4 pb-6 pt-2">
        <SettingsGroup title={t("settings.cardControl")}>
          <SettingsItem
            title={t("settings.spendLimit")}
            value={t("settings.dailyLimit", { amount: card === undefined ? "--" : limit })}
            onPress={chooseLimit}
          />
          <SettingsSwitch
            title={t("spendCard.freezeCard")}
            disabled={!card}
            value={card?.status === "locked"}
            onValueChange={toggleFreeze}
            isLast
          />
          <SettingsSwitch
            title={t("settings.cardNotifications")}
            value={false}
            onValueChange={(value) => log.info("Card notifications toggled", { value })}
            isLast
          />
          <SettingsItem
            title={t("settings.cardPin")}
            value={t("settings.setPin")}
            onPress={() => router.push("/card/settings/set-pin")}
          />
          <SettingsItem
            title={t("settings.billingAddress")}
            onPress={() => router.push("/card/settings/billing-address")}
          />
          <SettingsItem
            title={t("settings.replaceCard")}
            value={isVirtual && card.status === "locked" ? t("settings.unfreezeFirst") : undefined}
            disabled={!isVirtual || card.status !== "active"}
            onPress={showReplaceSheet}
            isLast={!hasCancelled}
          />
          {hasCancelled && (
            <SettingsSwitch
              title={t("settings.hideCancelledCards")}
              value={hidesCancelled}
              onValueChange={(value) => void setHidesCancelled(value)}
              isLast
            />
          )}
        </SettingsGroup>
        <SettingsGroup title={t("settings.money")}>
          <SettingsItem title={t("spendCard.topUp")} onPress={() => router.push("/card/top-up")} />
          <SettingsItem
            title={t("spendCard.withdraw")}
            onPress={() => router.push("/card/withdraw")}
            isLast
          />
        </SettingsGroup>
      </View>
    </SafeArea>
  );
}
