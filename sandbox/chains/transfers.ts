/** A known token that moved on one of the chains, as an indexer would report it. */
export interface ChainTransfer {
  /** The indexer's name of the chain, such as "base-sepolia". */
  networkId: string;
  transactionHash: string;
  blockNumber: number;
  /** Distinguishes the transfers of one transaction. */
  logIndex: number;
  /** Milliseconds since 1970 on the world's clock. */
  time: number;
  /** Null for a mint or a burn. Addresses on Base are in lower case. */
  from: string | null;
  to: string | null;
  token: string;
  /** In base units. */
  amount: bigint;
}

/** The user operation (Base) or transaction (Solana) that the backend relayed for a plan's step. */
export interface StepPayment {
  planId: string;
  stepId: string;
  hash: string;
}

/** A minimal event emitter. */
export function createListeners<T>() {
  const listeners: ((event: T) => void)[] = [];
  return {
    add: (listener: (event: T) => void) => void listeners.push(listener),
    emit: (event: T) => listeners.forEach((listener) => listener(event)),
  };
}
