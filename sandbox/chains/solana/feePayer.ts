import { PublicKey, SystemProgram, type VersionedTransaction } from "@solana/web3.js";
import { messageTransmitter } from "../../cctp/solana";
import type { Chain } from "../networks";
import { sandboxKeypair, type SolanaChain } from "./chain";
import { placeTokenAccount } from "./tokens";

/** An instruction as the app says that it built it. */
export interface ExpectedInstruction {
  programId: string;
  dataBase64: string;
}

const feePayer = sandboxKeypair("fee payer");

/** Gives the account SOL to pay with, and a place for every token in which it may be paid back. */
export function placeFeePayer({ engine }: SolanaChain, { tokens }: Chain) {
  engine.place(feePayer.publicKey, SystemProgram.programId, undefined, 10n ** 15n);
  for (const token of tokens.filter(({ isNative }) => !isNative)) {
    placeTokenAccount(engine, token, feePayer.publicKey);
  }
}

/** What a transaction would cost the fee payer, and which tokens it would get by it. */
export function tryOut({ engine }: SolanaChain, transaction: VersionedTransaction) {
  const { accounts, cost, opened, changes, undo } = engine.execute(transaction, false);
  // What a move between chains leaves on the chain is the backend's own expense.
  const left = accounts
    .map((account) => engine.read(account))
    .filter((account) => account && messageTransmitter.equals(new PublicKey(account.owner())))
    .reduce((sum, account) => sum + account!.lamports(), 0n);
  undo();
  const address = feePayer.publicKey.toBase58();
  const paid = changes.filter(({ owner }) => owner === address);
  return { cost: cost - left, opened, paid };
}

/** Adds the fee payer's signature, or says why it won't. */
export function signAsFeePayer(
  chain: SolanaChain,
  transaction: VersionedTransaction,
  signer: string,
  expected: ExpectedInstruction[],
): string | undefined {
  const { message } = transaction;
  const keys = message.staticAccountKeys.map((key) => key.toBase58());
  if (keys[0] !== feePayer.publicKey.toBase58()) return `${keys[0]} is not the fee payer`;
  if (!keys.slice(0, message.header.numRequiredSignatures).includes(signer)) {
    return `${signer} is no signer of this transaction`;
  }
  const built = message.compiledInstructions.map(({ programIdIndex, data }) => ({
    programId: keys[programIdIndex],
    dataBase64: Buffer.from(data).toString("base64"),
  }));
  // Without data only the program is compared.
  const same = ({ programId, dataBase64 }: ExpectedInstruction, index: number) =>
    built[index]?.programId === programId &&
    (!dataBase64 || built[index].dataBase64 === dataBase64);
  // A caller that expects nothing has nothing compared.
  if (expected.length > 0 && !(built.length === expected.length && expected.every(same))) {
    return "The instructions are not the expected ones";
  }
  transaction.sign([feePayer]);
  if (chain.simulate(transaction).failure?.error === "SignatureFailure") {
    return "A signature is missing or wrong";
  }
  return undefined;
}
