import { View } from "react-native";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { useUserAccount } from "@/core/userAccount";
import { useTranslation } from "@/i18n/i18n";
import { Blur } from "@/ui/Blur";
import { EmptyState } from "@/ui/EmptyState";
import { IcPlus } from "@/ui/icons/icPlus";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { Pressable } from "@/ui/Pressable";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { ContactAvatar } from "../friends/ContactAvatar";
import { FriendNudgeItem } from "../friends/FriendNudgeItem";
import type { DeviceContact } from "../friends/model";
import { PeopleList } from "../friends/PeopleList";
import { PersonName } from "../friends/rows";
import { useContacts } from "../friends/useContacts";
import { useFriends } from "../friends/useFriends";
import { useNudges } from "../friends/useNudges";
import { AddressBookArt, FriendsArt } from "../illustrations/people";
import { VAULT_INVITE_POINTS } from "./links";
import { inviteBySms } from "./share";
import { SocialShareButtons } from "./SocialShareButtons";

const shareBarHeight = 72;

/** Asks friends and contacts for help with the user's vault. */
export function InviteFriendsScreen() {
  useScreenTracking("Invite_Friends");
  const { t } = useTranslation("inviteFriendsScreen");
  const { logUserAction } = useAnalytics();
  const code = useUserAccount().invitationCode?.code;
  const { friendsRead, totalFriends = 0, refreshFriends } = useFriends();
  const contacts = useContacts();
  const nudgeProps = useNudges("invite");

  const invite = ({ id, phoneNumber }: DeviceContact) => {
    logUserAction("contact_item_pressed", { contact_id: id });
    if (code && phoneNumber) void inviteBySms(phoneNumber, code);
  };
  const sync = async () => {
    logUserAction("sync_contacts_pressed");
    const status = await contacts.checkPermission();
    if (status === "undetermined") await contacts.requestContactsPermission();
    await contacts.syncContacts();
  };
  const syncAction = { label: t("syncContactsButton"), onPress: () => void sync() };
  const offersSync =
    totalFriends > 0 && contacts.contacts.length === 0 && contacts.permissionStatus !== "granted";

  return (
    <SafeArea
      scrollable={false}
      edges={["top", "left", "right"]}
      className="bg-neutral-100"
      header={<NavigationHeader type="back" title={t("title")} />}
    >
      <PeopleList
        header={<ThemedText className="pt-2 text-neutral-700">{t("subtitle")}</ThemedText>}
        friends={{
          title: t("friendsSectionTitle"),
          read: friendsRead,
          render: (friend) => <FriendNudgeItem {...nudgeProps(friend)} />,
        }}
        contacts={{
          title: t("contactsSectionTitle"),
          people: contacts.contacts,
          isLoading: contacts.loading,
          render: (contact) => <ContactRow contact={contact} onPress={() => invite(contact)} />,
        }}
        loadingText={t("loadingFriends")}
        onRefresh={() => Promise.all([refreshFriends(), contacts.refreshContacts()])}
        empty={
          <EmptyState
            illustration={<FriendsArt width={120} height={120} />}
            title={t("noFriendsTitle")}
            message={`${t("noFriendsSubtitle")}\n${t("noFriendsPrompt")}`}
            action={syncAction}
          />
        }
        footer={
          offersSync && (
            <EmptyState
              illustration={<AddressBookArt width={96} height={96} />}
              title={t("syncContactsPromptTitle")}
              message={t("syncContactsPromptSubtitle")}
              action={syncAction}
              className="py-6"
            />
          )
        }
        bottomPadding={shareBarHeight + 16}
      />
      {!!code && (
        <Blur
          intensity={96}
          tint="light"
          className="absolute inset-x-0 bottom-0 justify-center"
          style={{ height: shareBarHeight }}
        >
          <SocialShareButtons pointsEarned={VAULT_INVITE_POINTS} />
        </Blur>
      )}
    </SafeArea>
  );
}

/** The whole row is one button, so a screen reader meets each contact once. */
function ContactRow({ contact, onPress }: { contact: DeviceContact; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      aria-label={contact.name}
      onPress={onPress}
      className="flex-row items-center gap-4 py-2 active:opacity-70"
    >
      <ContactAvatar id={contact.id} name={contact.name} avatar={contact.avatar} />
      <PersonName name={contact.name} className="flex-1" />
      <View className="h-8 w-10 items-center justify-center rounded-lg bg-neutral-900">
        <IcPlus className="size-4 text-white" />
      </View>
    </Pressable>
  );
}
