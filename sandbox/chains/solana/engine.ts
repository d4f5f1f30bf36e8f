import {
  ACCOUNT_SIZE,
  AccountLayout,
  TOKEN_2022_PROGRAM_ID,
  TOKEN_PROGRAM_ID,
} from "@solana/spl-token";
import {
  AddressLookupTableAccount,
  AddressLookupTableProgram,
  PublicKey,
  SystemProgram,
  TransactionMessage,
  VersionedTransaction,
} from "@solana/web3.js";
import { failure, instructionFailure, readFailure, type Failure } from "./errors";
import type { Change } from "./movements";
import { Account, emptyProgram, LiteSvm, Rent } from "./runtime";

/** What came of a transaction. */
export interface Outcome {
  failure: Failure | undefined;
  logs: string[];
  unitsConsumed: number;
}

/** What a transaction did to the accounts that it named. */
export interface Effects {
  accounts: PublicKey[];
  changes: Change[];
  /** What its payer paid, in lamports: the fee, and the rent of what it opened. */
  cost: bigint;
  /** How many token accounts it opened. */
  opened: number;
  undo(): void;
}

/** A call of a program that the sandbox plays itself. */
export interface PlayedCall {
  accounts: PublicKey[];
  /** For each account, whether it has signed the transaction, and whether it may be changed. */
  signers: boolean[];
  writable: boolean[];
  data: Uint8Array;
}

export type Engine = ReturnType<typeof createEngine>;

/** A Solana runtime in this process: accounts, and transactions that change them. */
export function createEngine() {
  const svm = new LiteSvm();
  // Its own blockhash never changes, and it would take the check of a transaction for its execution.
  svm.setBlockhashCheck(false);
  svm.setTransactionHistory(0n);
  // A token account costs 2039280 lamports with this, as it does on the real chain.
  svm.setRent(new Rent(6960n, 1, 50));
  svm.withNativeMints();
  const played = new Map<string, (call: PlayedCall) => void>();

  const read = (address: PublicKey) => svm.getAccount(address.toBytes());
  /** What an account with so many bytes must hold, in lamports. */
  const rentOf = (size: number) => svm.minimumBalanceForRentExemption(BigInt(size));

  /** Writes an account as if it had always been there; without lamports it is gone. */
  function place(
    address: PublicKey,
    owner: PublicKey,
    data: Uint8Array = new Uint8Array(),
    lamports = rentOf(data.length),
  ) {
    svm.setAccount(address.toBytes(), new Account(lamports, data, owner.toBytes(), false, 0n));
  }

  /** Writes a lookup table, from which a transaction takes accounts by their number. */
  function placeTable(address: PublicKey, accounts: PublicKey[]) {
    const header = Buffer.alloc(56);
    header.writeUInt32LE(1); // A table,
    header.writeBigUInt64LE(2n ** 64n - 1n, 4); // never closed,
    header.writeBigUInt64LE(1n, 12); // last extended in slot 1,
    header.writeUInt8(1, 21); // with an authority: nobody.
    const data = Buffer.concat([header, ...accounts.map((account) => account.toBytes())]);
    place(address, AddressLookupTableProgram.programId, data);
  }

  /** What a token account holds; nothing when it is none. */
  function holdingIn(account: Account | null) {
    if (!account || account.data().length < ACCOUNT_SIZE) return undefined;
    const program = new PublicKey(account.owner());
    return program.equals(TOKEN_PROGRAM_ID) || program.equals(TOKEN_2022_PROGRAM_ID)
      ? AccountLayout.decode(account.data())
      : undefined;
  }

  /** Adds to a token account, or takes from it. */
  function changeHolding(address: PublicKey, by: bigint) {
    const account = read(address);
    const holding = holdingIn(account);
    if (!account || !holding) throw new Error("invalid account data for instruction");
    const amount = holding.amount + by;
    if (amount < 0n) throw new Error("insufficient funds");
    const data = Buffer.from(account.data());
    AccountLayout.encode({ ...holding, amount }, data);
    place(address, new PublicKey(account.owner()), data, account.lamports());
  }

  /** The tables from which a transaction takes accounts; nothing when one of them is unknown. */
  function tablesOf({ message }: VersionedTransaction): AddressLookupTableAccount[] | undefined {
    const tables: AddressLookupTableAccount[] = [];
    for (const { accountKey: key } of message.addressTableLookups) {
      const data = read(key)?.data();
      if (!data) return undefined;
      const state = AddressLookupTableAccount.deserialize(data);
      tables.push(new AddressLookupTableAccount({ key, state }));
    }
    return tables;
  }

  const accountsOf = (
    { message }: VersionedTransaction,
    addressLookupTableAccounts: AddressLookupTableAccount[],
  ) => message.getAccountKeys({ addressLookupTableAccounts }).keySegments().flat();

  /**
   * Cuts a transaction behind each call that the sandbox plays, since what follows must find its work done:
   * whoever claims tokens may pay with them in the same transaction. Parts bear no signatures.
   */
  function partsOf(transaction: VersionedTransaction, tables: AddressLookupTableAccount[]) {
    const { message } = transaction;
    const accounts = accountsOf(transaction, tables);
    const calls = message.compiledInstructions;
    const ends = calls.flatMap(({ programIdIndex }, index) =>
      index === calls.length - 1 || played.has(accounts[programIdIndex]!.toBase58())
        ? [index + 1]
        : [],
    );
    if (ends.length < 2) return [{ begin: 0, part: transaction }];
    const options = { addressLookupTableAccounts: tables };
    const { instructions, ...rest } = TransactionMessage.decompile(message, options);
    return ends.map((end, index) => {
      const begin = ends[index - 1] ?? 0;
      const own = new TransactionMessage({ ...rest, instructions: instructions.slice(begin, end) });
      return { begin, part: new VersionedTransaction(own.compileToV0Message(tables)) };
    });
  }

  function run(transaction: VersionedTransaction, checkSignatures: boolean, begin = 0) {
    svm.setSigverify(checkSignatures);
    const result = svm.sendVersionedTransaction(transaction.serialize());
    const metadata = "meta" in result ? result.meta() : result;
    const logs = metadata.logs();
    const failed = "meta" in result ? readFailure(result.toString(), logs, begin) : undefined;
    return { failed, logs, units: Number(metadata.computeUnitsConsumed()) };
  }

  /** Does what the real programs would have done in place of those that the sandbox plays. */
  function play(
    transaction: VersionedTransaction,
    tables: AddressLookupTableAccount[],
    logs: string[],
    begin: number,
  ) {
    const { message } = transaction;
    const accounts = accountsOf(transaction, tables);
    for (const [index, call] of message.compiledInstructions.entries()) {
      const program = accounts[call.programIdIndex]!.toBase58();
      try {
        played.get(program)?.({
          accounts: call.accountKeyIndexes.map((i) => accounts[i]!),
          signers: call.accountKeyIndexes.map((i) => message.isAccountSigner(i)),
          writable: call.accountKeyIndexes.map((i) => message.isAccountWritable(i)),
          data: call.data,
        });
      } catch (error) {
        logs.push(
          `Program log: Error: ${(error as Error).message}`,
          `Program ${program} failed: custom program error: 0x1`,
        );
        return instructionFailure(begin + index, { Custom: 1 }, logs);
      }
    }
    return undefined;
  }

  function carryOut(
    transaction: VersionedTransaction,
    tables: AddressLookupTableAccount[],
    checkSignatures: boolean,
    undo: () => void,
  ) {
    const parts = partsOf(transaction, tables);
    const isWhole = parts.length === 1;
    if (!isWhole && checkSignatures) {
      const tried = run(transaction, true);
      undo();
      if (tried.failed?.error === "SignatureFailure") return tried;
    }
    const logs: string[] = [];
    let units = 0;
    for (const { begin, part } of parts) {
      const result = run(part, checkSignatures && isWhole, begin);
      logs.push(...result.logs);
      units += result.units;
      const failed = result.failed ?? play(part, tables, logs, begin);
      if (failed) {
        // The runtime itself leaves nothing of a failed transaction but its fee.
        if (!(isWhole && result.failed)) undo();
        return { failed, logs, units };
      }
      if (begin > 0) refundFee(part);
    }
    return { failed: undefined, logs, units };
  }

  /** Only the first part of a transaction costs a fee. */
  function refundFee({ message }: VersionedTransaction) {
    const payer = message.staticAccountKeys[0]!;
    const fee = 5000n * BigInt(message.header.numRequiredSignatures);
    place(payer, SystemProgram.programId, undefined, read(payer)!.lamports() + fee);
  }

  return {
    read,
    rentOf,
    place,
    placeTable,
    holdingIn,
    changeHolding,

    /**
     * Takes the part of a program that can't run here. Any call of it succeeds in the runtime, with its
     * signatures and fees checked; then `act` does the work, or throws to let the transaction fail.
     */
    play(program: string, act: (call: PlayedCall) => void) {
      svm.addProgram(new PublicKey(program).toBytes(), emptyProgram());
      played.set(program, act);
    },

    execute(transaction: VersionedTransaction, checkSignatures = true): Outcome & Effects {
      const tables = tablesOf(transaction);
      if (!tables) {
        const outcome = { failure: failure("AddressLookupTableNotFound"), logs: [] };
        const effects = { accounts: [], changes: [], cost: 0n, opened: 0, undo: () => {} };
        return { ...outcome, unitsConsumed: 0, ...effects };
      }
      const accounts = accountsOf(transaction, tables);
      const before = accounts
        .filter((_, index) => transaction.message.isAccountWritable(index))
        .map((address) => ({ address, account: read(address) }));
      const undo = () => {
        for (const { address, account } of before) {
          if (account) svm.setAccount(address.toBytes(), account);
          else place(address, SystemProgram.programId, undefined, 0n);
        }
      };

      const { failed, logs, units } = carryOut(transaction, tables, checkSignatures, undo);
      const holdings = before
        .map(({ address, account }) => ({ old: holdingIn(account), now: holdingIn(read(address)) }))
        .filter(({ old, now }) => old ?? now);
      const lamports = (account: Account | null) => account?.lamports() ?? 0n;
      return {
        failure: failed,
        logs,
        unitsConsumed: units,
        accounts,
        changes: holdings.map(({ old, now }) => ({
          token: (now ?? old)!.mint.toBase58(),
          owner: (now ?? old)!.owner.toBase58(),
          by: (now?.amount ?? 0n) - (old?.amount ?? 0n),
        })),
        // The payer always comes first.
        cost: lamports(before[0]!.account) - lamports(read(accounts[0]!)),
        opened: holdings.filter(({ old }) => !old).length,
        undo,
      };
    },
  };
}
