/** One or two initials for an avatar without a picture; "?" when there is no name. */
export function getInitials(name: string | null | undefined, maxLetters = 2): string {
  const words = (name ?? "").split(/\s+/).filter(Boolean);
  const first = [...(words[0] ?? "")];
  const last = [...(words.length > 1 ? words.at(-1)! : "")];
  const letters =
    maxLetters === 1
      ? first.slice(0, 1)
      : [...first.slice(0, last.length ? 1 : 2), ...last.slice(0, 1)];
  return letters.join("").toUpperCase() || "?";
}

/**
 * How another user's name is shown where money is at stake. A name that breaks the rule for names
 * could otherwise read like our own words, or push them off the screen.
 */
export const shownUsername = (username: string | null | undefined) =>
  (username ?? "").replace(/[^\w.-]/gu, "?").slice(0, 40);

/** For comparing: in an EVM address the letter case is only a checksum; in a Solana address it counts. */
export const normaliseAddress = (address: string) =>
  address.startsWith("0x") ? address.toLowerCase() : address;

export const truncateAddress = (address: string, { prefix = 8, suffix = 4 } = {}): string =>
  `${address.slice(0, prefix)}...${address.slice(Math.max(0, address.length - suffix))}`;

/** A hash or an id that shortening would not make shorter stays whole. */
export const truncateHash = (hash: string, prefix = 4, suffix = 4): string =>
  hash.length <= prefix + suffix + 3 ? hash : truncateAddress(hash, { prefix, suffix });

/** Keeps both ends of a long text, or only its "start" or "end". */
export function truncateString(
  text: string,
  mode: "middle" | "start" | "end" = "middle",
  start = 6,
  end = 6,
): string {
  if (text.length <= start + end) return text;
  const head = mode === "end" ? "" : text.slice(0, start);
  const tail = mode === "start" ? "" : text.slice(text.length - end);
  return `${head}...${tail}`;
}
