/** An account as LiteSVM holds it. Keys and owners are 32 bytes. */
export interface Account {
  lamports(): bigint;
  data(): Uint8Array;
  owner(): Uint8Array;
  executable(): boolean;
}

interface Metadata {
  logs(): string[];
  computeUnitsConsumed(): bigint;
}

interface Failure {
  meta(): Metadata;
  toString(): string;
}

/** LiteSVM's native binding. A malformed transaction or key aborts the process, so validate them first. */
export interface Runtime {
  setBlockhashCheck(on: boolean): void;
  setSigverify(on: boolean): void;
  setTransactionHistory(length: bigint): void;
  setRent(rent: object): void;
  withNativeMints(): void;
  addProgram(id: Uint8Array, elf: Uint8Array): void;
  minimumBalanceForRentExemption(size: bigint): bigint;
  getAccount(key: Uint8Array): Account | null;
  setAccount(key: Uint8Array, account: Account): void;
  sendVersionedTransaction(transaction: Uint8Array): Metadata | Failure;
}

interface Engine {
  LiteSvm: new () => Runtime;
  Account: new (
    lamports: bigint,
    data: Uint8Array,
    owner: Uint8Array,
    executable: boolean,
    rentEpoch: bigint,
  ) => Account;
  Rent: new (
    lamportsPerByteYear: bigint,
    exemptionThreshold: number,
    burnPercent: number,
  ) => object;
}

// LiteSVM's binding is one package per platform and has no types.
const platform = `${process.platform}-${process.arch}${process.platform === "linux" ? "-gnu" : ""}`;
export const { LiteSvm, Account, Rent } = require(`litesvm-${platform}`) as Engine;

/** The smallest program there is, as an ELF file: it accepts every call and does nothing. */
export function emptyProgram(): Uint8Array {
  const numbers = (...list: [value: number, bytes: 2 | 4 | 8][]) =>
    Buffer.concat(
      list.map(([value, bytes]) => {
        const part = Buffer.alloc(bytes);
        part.writeUIntLE(value, 0, Math.min(bytes, 6));
        return part;
      }),
    );
  // Return 0.
  const code = Buffer.from("b700000000000000" + "9500000000000000", "hex");
  const names = Buffer.from("\0.text\0.shstrtab\0".padEnd(24, "\0"));
  const [codeAt, namesAt, sectionsAt] = [64, 80, 104];
  const section = (name: number, type: number, flags: number, at: number, size: number) =>
    Buffer.concat([
      numbers([name, 4], [type, 4], [flags, 8], [flags ? at : 0, 8], [at, 8], [size, 8]),
      numbers([0, 4], [0, 4], [1, 8], [0, 8]),
    ]);
  return Buffer.concat([
    Buffer.from("7f454c46020101000000000000000000", "hex"),
    // The ELF header: a shared object for BPF (machine 247) with three sections.
    numbers([3, 2], [247, 2], [1, 4], [codeAt, 8], [0, 8], [sectionsAt, 8], [0, 4]),
    numbers([64, 2], [56, 2], [0, 2], [64, 2], [3, 2], [2, 2]),
    code,
    names,
    Buffer.alloc(64),
    section(1, 1, 6, codeAt, code.length),
    section(7, 3, 0, namesAt, names.length),
  ]);
}
