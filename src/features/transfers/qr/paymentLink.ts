import { UNIVERSAL_LINK } from "@/core/constants";

/** What a payment code says: whom to pay, and nothing else. */
export const paymentLinkTo = (email: string) =>
  `${UNIVERSAL_LINK}/send?email=${encodeURIComponent(email)}`;

/** Whom a scanned text asks to pay; undefined for whatever is no payment link of this app. */
export function payeeOf(text: string): string | undefined {
  try {
    const { origin, pathname, searchParams } = new URL(text);
    if (origin !== new URL(UNIVERSAL_LINK).origin || pathname !== "/send") return undefined;
    return searchParams.get("email") || undefined;
  } catch {
    return undefined; // The text is no link at all.
  }
}
