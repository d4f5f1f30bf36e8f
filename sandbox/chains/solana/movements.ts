/** The change of one owner's token balance in a transaction. */
interface Change {
  token: string;
  owner: string;
  by: bigint;
}

export interface Movement {
  token: string;
  from: string | null;
  to: string | null;
  amount: bigint;
}

/** Pairs balance changes into transfers. An unmatched gain is a mint, an unmatched loss a burn. */
export function movementsIn(changes: Change[]): Movement[] {
  const left = changes.map((change) => ({ ...change }));
  const movements: Movement[] = [];
  for (const taker of left) {
    for (const giver of left) {
      const amount = taker.by < -giver.by ? taker.by : -giver.by;
      if (taker.token !== giver.token || amount <= 0n) continue;
      taker.by -= amount;
      giver.by += amount;
      movements.push({ token: taker.token, from: giver.owner, to: taker.owner, amount });
    }
  }
  for (const { token, owner, by } of left) {
    if (by > 0n) movements.push({ token, from: null, to: owner, amount: by });
    if (by < 0n) movements.push({ token, from: owner, to: null, amount: -by });
  }
  return movements;
}
