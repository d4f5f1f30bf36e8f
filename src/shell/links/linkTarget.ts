import type { Href } from "expo-router";
import { offrampLinkFields } from "./offrampLink";

interface Screen {
  /** A `[name]` segment is filled from `values`. */
  pathname: string;
  values?: Record<string, string>;
  /** The link's query parameters that are passed on. All others are dropped. */
  mayCarry?: readonly string[];
}

const home: Screen = { pathname: "/home" };

const invitation = ([code, ...more]: string[]): Screen | undefined =>
  code && more.length === 0
    ? {
        pathname: "/invite/[code]",
        values: { code },
        mayCarry: ["ref", "referral", "invite"],
      }
    : undefined;

/** These are sibling routes of `[code]`, so a code with one of these names would open them instead. */
const reservedCodes = ["reveal", "success", "unable-claim", "winners"];

/**
 * Every screen that an external link can open, by the link's first segment, with the parameters it
 * may pass. None of these screens may start a payment by itself or trust its parameters. Android opens
 * a link in the app only if `app.config.ts` names its first segment too.
 */
export const linkScreens: Record<string, (rest: string[]) => Screen | undefined> = {
  i: (rest) => (rest.length > 0 ? invitation(rest) : { pathname: "/" }),
  invite: (rest) => (rest.length > 0 ? invitation(rest) : { pathname: "/invite" }),
  // Older links, whose screens are gone.
  r: (rest) => ({ pathname: rest.length > 0 ? under("/raffle", rest) : "/" }),
  u: (rest) => ({ pathname: rest.length > 0 ? under("/profile", rest) : "/" }),
  p: (rest) => ({ pathname: rest.length > 0 ? under("/product", rest) : "/" }),
  luckydraw([code, ...more]) {
    if (!code) return { pathname: "/play" };
    if (more.length > 0 || reservedCodes.includes(code)) return undefined;
    return { pathname: "/luckydraw/claim/[code]", values: { code } };
  },
  fridaydraw([first, second, ...more]) {
    if (!first) return home;
    if (first === "detail" && second && more.length === 0) {
      return { pathname: "/fridaydraw", values: { campaignId: second } };
    }
    if (second) return undefined;
    return { pathname: "/fridaydraw/help/reveal", values: { inviteCode: first } };
  },
  offramp: (rest) =>
    rest.join("/") === "payment"
      ? { pathname: "/account/offramp-payment", mayCarry: offrampLinkFields }
      : home,
  send: () => ({ pathname: "/account/send", mayCarry: ["email"] }),
  home: () => home,
  settings: () => ({ pathname: "/settings" }),
  notifications: () => ({ pathname: "/home/notifications" }),
};

const under = (base: string, segments: string[]) =>
  [base, ...segments.map(encodeURIComponent)].join("/");

/** Rejects segments such as ".." or "a/b", which could reach screens that are not in the table. */
const isSafeSegment = (segment: string) => !/^\.{0,2}$|[/\\?#]/.test(segment);

/** The route for a link's decoded path segments and query, or undefined for an unknown link. */
export function linkTarget(segments: string[], query: Record<string, unknown>): Href | undefined {
  const [first, ...rest] = segments;
  if (!first) return "/";
  if (!segments.every(isSafeSegment) || !Object.hasOwn(linkScreens, first)) return undefined;
  const screen = linkScreens[first]?.(rest);
  if (!screen) return undefined;
  const { pathname, values, mayCarry = [] } = screen;
  const carried = mayCarry
    .map((name) => [name, query[name]] as const)
    .filter(([, value]) => typeof value === "string" && value !== "");
  return { pathname, params: { ...Object.fromEntries(carried), ...values } } as Href;
}
