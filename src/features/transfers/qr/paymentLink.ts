import { UNIVERSAL_LINK } from "@/core/constants";

/** The content of a payment code. It names the payee only, never an amount. */
export const paymentLinkTo = (email: string) =>
  `${UNIVERSAL_LINK}/send?email=${encodeURIComponent(email)}`;

/** The payee's e-mail address in a scanned text; undefined unless it is one of our payment links. */
export function payeeOf(text: string): string | undefined {
  try {
    const { origin, pathname, searchParams } = new URL(text);
    if (origin !== new URL(UNIVERSAL_LINK).origin || pathname !== "/send") return undefined;
    return searchParams.get("email") || undefined;
  } catch {
    return undefined; // The text is not a URL.
  }
}
