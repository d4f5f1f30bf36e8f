const last = new Map<string, Promise<unknown>>();

/**
 * Payments of one address leave one after another, whichever screens they come from. At once, two on Base
 * would take the same nonce, and two equal ones on Solana would be one and the same transaction.
 */
export function inTurn<Result>(address: string, pay: () => Promise<Result>): Promise<Result> {
  const payment = (last.get(address) ?? Promise.resolve()).then(pay);
  last.set(
    address,
    payment.catch(() => {}),
  );
  return payment;
}
