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
import { movementsIn, type Movement } from "./movements";
import { Account, emptyProgram, LiteSvm, Rent } from "./runtime";

/** A transaction's result. */
export interface Outcome {
  failure: Failure | undefined;
  logs: string[];
  unitsConsumed: number;
}

/** A token account's balance before and after a transaction; undefined while it doesn't exist. */
export interface TokenBalance {
  accountIndex: number;
  mint: PublicKey;
  owner: PublicKey;
  before: bigint | undefined;
  after: bigint | undefined;
}

/** A transaction's effects on its accounts. */
export interface Effects {
  accounts: PublicKey[];
  movements: Movement[];
  tokenBalances: TokenBalance[];
  /** The payer's cost in lamports: the fee plus the rent of new accounts. */
  cost: bigint;
  /** How many token accounts it opened. */
  opened: number;
  undo(): void;
}

/** An instruction for a program that the sandbox emulates. */
export interface PlayedCall {
  accounts: PublicKey[];
  /** The signer and writable flags of each account. */
  signers: boolean[];
  writable: boolean[];
  data: Uint8Array;
}

export type Engine = ReturnType<typeof createEngine>;

/** An in-process Solana runtime on LiteSVM. */
export function createEngine() {
  const svm = new LiteSvm();
  // LiteSVM's blockhash never changes, and its history would reject a transaction that was simulated
  // first.
  svm.setBlockhashCheck(false);
  svm.setTransactionHistory(0n);
  // A token account costs 2039280 lamports with this, as it does on the real chain.
  svm.setRent(new Rent(6960n, 1, 50));
  svm.withNativeMints();
  const played = new Map<string, (call: PlayedCall) => void>();

  const read = (address: PublicKey) => svm.getAccount(address.toBytes());
  /** The rent-exempt minimum for an account of this size, in lamports. */
  const rentOf = (size: number) => svm.minimumBalanceForRentExemption(BigInt(size));

  /** Writes an account directly, without a transaction. Zero lamports delete it. */
  function place(
    address: PublicKey,
    owner: PublicKey,
    data: Uint8Array = new Uint8Array(),
    lamports = rentOf(data.length),
  ) {
    svm.setAccount(address.toBytes(), new Account(lamports, data, owner.toBytes(), false, 0n));
  }

  /** Writes an address lookup table. */
  function placeTable(address: PublicKey, accounts: PublicKey[]) {
    const header = Buffer.alloc(56);
    header.writeUInt32LE(1); // A table,
    header.writeBigUInt64LE(2n ** 64n - 1n, 4); // never closed,
    header.writeBigUInt64LE(1n, 12); // last extended in slot 1,
    header.writeUInt8(1, 21); // with an authority: nobody.
    const data = Buffer.concat([header, ...accounts.map((account) => account.toBytes())]);
    place(address, AddressLookupTableProgram.programId, data);
  }

  /** Decodes a token account; undefined for any other account. */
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

  /** A transaction's lookup tables; undefined when one doesn't exist. */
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
   * Splits a transaction after each emulated instruction, because later instructions must see its
   * effects: a claim may pay its fee from the claimed tokens. The parts are unsigned.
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

  /** Runs the handlers of the emulated programs. */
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
        const { message, code = 1 } = error as Error & { code?: number };
        logs.push(
          `Program log: Error: ${message}`,
          `Program ${program} failed: custom program error: 0x${code.toString(16)}`,
        );
        return instructionFailure(begin + index, { Custom: code }, logs);
      }
    }
    return undefined;
  }

  function runInParts(
    transaction: VersionedTransaction,
    tables: AddressLookupTableAccount[],
    checkSignatures: boolean,
    undo: () => void,
    onPart: () => void,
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
        // LiteSVM has already rolled back a transaction that failed in it, except for the fee.
        if (!(isWhole && result.failed)) undo();
        return { failed, logs, units };
      }
      if (begin > 0) refundFee(part);
      onPart();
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
     * Emulates a program. LiteSVM accepts every call to it and checks signatures and fees; then
     * `act` does the work, or throws to fail the transaction.
     */
    play(program: string, act: (call: PlayedCall) => void) {
      svm.addProgram(new PublicKey(program).toBytes(), emptyProgram());
      played.set(program, act);
    },

    execute(transaction: VersionedTransaction, checkSignatures = true): Outcome & Effects {
      const tables = tablesOf(transaction);
      if (!tables) {
        const outcome = { failure: failure("AddressLookupTableNotFound"), logs: [] };
        const effects = { accounts: [], movements: [], cost: 0n, opened: 0, undo: () => {} };
        return { ...outcome, unitsConsumed: 0, tokenBalances: [], ...effects };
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

      // Paired part by part: a claim that pays the network's cost brings the whole amount first.
      const movements: Movement[] = [];
      let last = before.map(({ account }) => holdingIn(account));
      function addMovements() {
        const now = before.map(({ address }) => holdingIn(read(address)));
        const changes = now.flatMap((holding, index) => {
          const old = last[index];
          const known = holding ?? old;
          if (!known) return [];
          const by = (holding?.amount ?? 0n) - (old?.amount ?? 0n);
          return [{ token: known.mint.toBase58(), owner: known.owner.toBase58(), by }];
        });
        movements.push(...movementsIn(changes));
        last = now;
      }

      const { failed, logs, units } = runInParts(
        transaction,
        tables,
        checkSignatures,
        undo,
        addMovements,
      );
      const holdings = before
        .map(({ address, account }) => ({
          address,
          old: holdingIn(account),
          now: holdingIn(read(address)),
        }))
        .filter(({ old, now }) => old ?? now);
      const lamports = (account: Account | null) => account?.lamports() ?? 0n;
      return {
        failure: failed,
        logs,
        unitsConsumed: units,
        accounts,
        movements: failed ? [] : movements,
        tokenBalances: holdings.map(({ address, old, now }) => ({
          accountIndex: accounts.indexOf(address),
          mint: (now ?? old)!.mint,
          owner: (now ?? old)!.owner,
          before: old?.amount,
          after: now?.amount,
        })),
        // The payer always comes first.
        cost: lamports(before[0]!.account) - lamports(read(accounts[0]!)),
        opened: holdings.filter(({ old }) => !old).length,
        undo,
      };
    },
  };
}
