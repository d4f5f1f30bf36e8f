import type { Href } from "expo-router";

interface Screen {
  /** A name in brackets is filled with the value of that name. */
  pathname: string;
  values?: Record<string, string>;
  /** The link's own query parameters that go along; all others are dropped. */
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

/** The screens that lie beside the one for a code, and would open in its place. */
const takenCodes = ["reveal", "success", "unable-claim", "winners"];

/**
 * Every screen that a link from outside can open, by the link's first segment, with all that it may
 * carry there. None of them may start a payment by itself, and none may trust what it is given.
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
    if (more.length > 0 || takenCodes.includes(code)) return undefined;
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
  // The payout screen would pay the address that a link names, without a tap.
  offramp: () => home,
  send: () => ({ pathname: "/account/send", mayCarry: ["email"] }),
  home: () => home,
  settings: () => ({ pathname: "/settings" }),
  notifications: () => ({ pathname: "/home/notifications" }),
};

const under = (base: string, segments: string[]) =>
  [base, ...segments.map(encodeURIComponent)].join("/");

/** One that reads as a way through the app ("..", "a/b") would lead to screens that are in no table. */
const isPlain = (segment: string) => !/^\.{0,2}$|[/\\?#]/.test(segment);

/**
 * Where a link leads, given its decoded path segments and query parameters; nothing for a link that
 * the app doesn't know.
 */
export function linkTarget(segments: string[], query: Record<string, unknown>): Href | undefined {
  const [first, ...rest] = segments;
  if (!first) return "/";
  if (!segments.every(isPlain) || !Object.hasOwn(linkScreens, first)) return undefined;
  const screen = linkScreens[first]?.(rest);
  if (!screen) return undefined;
  const { pathname, values, mayCarry = [] } = screen;
  const carried = mayCarry
    .map((name) => [name, query[name]] as const)
    .filter(([, value]) => typeof value === "string" && value !== "");
  return { pathname, params: { ...Object.fromEntries(carried), ...values } } as Href;
}
