/**
 * Empties a form whose payment leaves, since what stays there is one press away from being paid again.
 * Returns what fills it in again, for a payment that has provably failed. Newer typing stays in both cases.
 * The form may name somebody else by then, whom "try again" doesn't mean: `isSamePayment` tells.
 */
export function emptyWhilePaying<Typed>(
  update: (change: (now: Typed) => Typed) => void,
  typed: Typed,
  empty: Typed,
  isSamePayment = () => true,
) {
  update((now) => (now === typed ? empty : now));
  return () => {
    if (isSamePayment()) update((now) => (now === empty ? typed : now));
  };
}
