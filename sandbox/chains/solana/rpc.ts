import { MintLayout } from "@solana/spl-token";
import { PublicKey } from "@solana/web3.js";
import { fromUnits } from "../networks";
import { RpcError, type RpcMethods } from "../rpc";
import { readTransaction, simulationOf, type Landed, type SolanaChain } from "./chain";
import type { Account } from "./runtime";

/** A transaction of version 1 has these in place of instructions for its budget. */
const transactionConfig = {
  computeUnitLimit: 200_000,
  heapSize: null,
  loadedAccountsDataSizeLimit: null,
  priorityFee: 5000,
};

/** The Solana JSON-RPC methods that the app calls. */
export function createSolanaRpc(chain: SolanaChain, now: () => number): RpcMethods {
  const { engine, landed, faults, slot, blockHeight } = chain;

  const inContext = (value: unknown) => ({
    context: { slot: slot(), apiVersion: "2.1.0" },
    value,
  });

  /** An invalid key must never reach LiteSVM, which aborts the process. */
  function keyOf(address: unknown): PublicKey {
    try {
      return new PublicKey(String(address));
    } catch {
      throw new RpcError(-32602, "Invalid param: Invalid");
    }
  }

  const show = (account: Account | null) =>
    account && {
      lamports: Number(account.lamports()),
      owner: new PublicKey(account.owner()).toBase58(),
      data: [Buffer.from(account.data()).toString("base64"), "base64"],
      executable: account.executable(),
      rentEpoch: 0,
      space: account.data().length,
    };

  function tokenAmountOf(mint: PublicKey, units: bigint) {
    const { decimals } = MintLayout.decode(engine.read(mint)!.data());
    const amount = fromUnits(units, decimals);
    return { amount: String(units), decimals, uiAmount: Number(amount), uiAmountString: amount };
  }

  const tokenBalancesOf = ({ tokenBalances }: Landed, moment: "before" | "after") =>
    tokenBalances.flatMap(({ accountIndex, mint, owner, [moment]: units }) =>
      units === undefined
        ? []
        : {
            accountIndex,
            mint: mint.toBase58(),
            owner: owner.toBase58(),
            uiTokenAmount: tokenAmountOf(mint, units),
          },
    );

  const confirmationOf = ({ time }: Landed) =>
    now() - time < faults.confirmAfter ? "processed" : "confirmed";

  return {
    getSlot: slot,
    getBlockHeight: blockHeight,
    getEpochInfo: () => ({
      epoch: 0,
      slotIndex: slot(),
      slotsInEpoch: 432_000,
      absoluteSlot: slot(),
      blockHeight: blockHeight(),
    }),
    getLatestBlockhash: () => inContext(chain.latestBlockhash()),
    getBalance: (address) => inContext(Number(engine.read(keyOf(address))?.lamports() ?? 0n)),
    getAccountInfo: (address) => inContext(show(engine.read(keyOf(address)))),
    getMultipleAccounts: (addresses: unknown[]) =>
      inContext(addresses.map((address) => show(engine.read(keyOf(address))))),
    getTokenAccountBalance(address) {
      const holding = engine.holdingIn(engine.read(keyOf(address)));
      if (!holding) throw new RpcError(-32602, "Invalid param: could not find account");
      return inContext(tokenAmountOf(holding.mint, holding.amount));
    },
    sendTransaction: (transaction, { encoding, skipPreflight } = {}) =>
      chain.submit(readTransaction(transaction, encoding), { skipPreflight }),
    simulateTransaction: (transaction, { encoding, sigVerify } = {}) =>
      inContext(
        simulationOf(chain.simulate(readTransaction(transaction, encoding), sigVerify === true)),
      ),
    getSignatureStatuses: (signatures: string[]) =>
      inContext(
        signatures.map((signature) => {
          const found = landed.get(signature);
          if (!found) return null;
          const err = found.failure?.error ?? null;
          return {
            slot: found.slot,
            confirmations: slot() - found.slot,
            err,
            status: err ? { Err: err } : { Ok: null },
            confirmationStatus: confirmationOf(found),
          };
        }),
      ),
    /** In the "jsonParsed" encoding, without the instructions. */
    getTransaction(signature, { maxSupportedTransactionVersion: newest = -1 } = {}) {
      const found = landed.get(signature);
      if (!found) return null;
      const { version } = found;
      if (version !== "legacy" && version > newest) {
        const text = `Transaction version (${version}) is not supported by the requesting client`;
        throw new RpcError(-32015, text);
      }
      const accountKeys = found.addresses.map((pubkey, index) => ({
        pubkey,
        signer: index < found.signatures.length,
        writable: true,
      }));
      return {
        slot: found.slot,
        blockTime: Math.floor(found.time / 1000),
        version,
        meta: {
          err: found.failure?.error ?? null,
          fee: 5000,
          preBalances: [],
          postBalances: [],
          preTokenBalances: tokenBalancesOf(found, "before"),
          postTokenBalances: tokenBalancesOf(found, "after"),
        },
        transaction: {
          signatures: found.signatures,
          message: {
            accountKeys,
            instructions: [],
            recentBlockhash: "",
            ...(version === 1 && { transactionConfig }),
          },
        },
      };
    },
    getSignaturesForAddress: (address, { limit = 1000 } = {}) =>
      [...landed.values()]
        .reverse()
        .filter(({ addresses }) => addresses.includes(address))
        .slice(0, limit)
        .map((found) => ({
          signature: found.signature,
          slot: found.slot,
          err: found.failure?.error ?? null,
          memo: null,
          blockTime: Math.floor(found.time / 1000),
          confirmationStatus: confirmationOf(found),
        })),
  };
}
