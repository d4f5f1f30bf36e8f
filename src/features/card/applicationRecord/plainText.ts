/**
 * An iPhone types a curly apostrophe, as in O’Brien. A card issuer may know only the straight one, and its
 * refusal would be about a name that looks right.
 */
export const plainText = (typed: string) => typed.trim().replace(/[‘’]/g, "'");
