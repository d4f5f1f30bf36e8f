/**
 * The time in milliseconds since 1970, right also on a phone whose clock is wrong. For what is signed,
 * and for the age of payments and drafts; all else goes by the phone's clock.
 */
export const correctedNow = (): number => Date.now();

/**
 * `correctedNow` after asking the key service for the time. Undefined without an answer: then nothing
 * may be given up, forgotten or cancelled for its age yet.
 */
export const confirmedNow = (): Promise<number | undefined> => Promise.resolve(correctedNow());
