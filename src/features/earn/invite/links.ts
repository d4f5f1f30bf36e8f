import { APP_SITE_URL } from "@/core/constants";
import { telegramShareLink, universalLink } from "@/core/shareLinks";

/** The points that invitations promise: in general, and when they ask for help with a vault. */
export const SIGN_UP_POINTS = 500;
export const VAULT_INVITE_POINTS = 200;

export const formatShareLink = (code: string, truncate = true) =>
  universalLink(`referral/${code}`, truncate);

export const referralShareLink = (code: string) => `${APP_SITE_URL}/referral/${code}`;
export const inviteLink = (code: string) => `${APP_SITE_URL}/invite/${code}`;

/** English in every language, because the recipient's language is unknown. */
export const invitationText = (code: string, points: number) =>
  `Join me on Zorvi and earn ${points} points! Use my code: ${code}`;

/** Stored numbers hold blanks, for which iOS would encode the whole link again, text included. */
export const smsLink = (phoneNumber: string, text: string) =>
  `sms:${encodeURIComponent(phoneNumber).replace(/%2B/g, "+")}?body=${encodeURIComponent(text)}`;

/** Each network's page for a new post. */
export const networkLinks = {
  telegram: telegramShareLink,
  facebook: (_text: string, link: string) =>
    `https://www.facebook.com/sharer/sharer.php?u=${encodeURIComponent(link)}`,
  whatsapp: (text: string, link: string) =>
    `https://wa.me/?text=${encodeURIComponent(`${text} ${link}`)}`,
};

export type Network = keyof typeof networkLinks;
