/**
 * Empties a form whose payment leaves, since what stays there is one press away from being paid again.
 * Returns what fills it in again, for a payment that has provably failed. Newer typing stays in both cases.
 */
export function emptyWhilePaying<Typed>(
  update: (change: (now: Typed) => Typed) => void,
  typed: Typed,
  empty: Typed,
) {
  update((now) => (now === typed ? empty : now));
  return () => update((now) => (now === empty ? typed : now));
}
