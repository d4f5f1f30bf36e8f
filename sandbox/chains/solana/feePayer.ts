import { PublicKey, SystemProgram, type VersionedTransaction } from "@solana/web3.js";
import { messageTransmitter } from "../../cctp/solana";
import type { Chain } from "../networks";
import { sandboxKeypair, type SolanaChain } from "./chain";
import { placeTokenAccount } from "./tokens";

/** An instruction that the app declares the transaction to contain. */
export interface ExpectedInstruction {
  programId: string;
  dataBase64: string;
}

const feePayer = sandboxKeypair("fee payer");

/** Funds the fee payer with SOL and opens a token account for each token that fees are paid in. */
export function placeFeePayer({ engine }: SolanaChain, { tokens }: Chain) {
  engine.place(feePayer.publicKey, SystemProgram.programId, undefined, 10n ** 15n);
  for (const token of tokens.filter(({ isNative }) => !isNative)) {
    placeTokenAccount(engine, token, feePayer.publicKey);
  }
}

/** Simulates a transaction for the fee payer's cost and the tokens that it would receive. */
export function simulateCost({ engine }: SolanaChain, transaction: VersionedTransaction) {
  const { accounts, cost, opened, movements, undo } = engine.execute(transaction, false);
  // The backend bears the rent of CCTP's own accounts, so it is not charged to the user.
  const left = accounts
    .map((account) => engine.read(account))
    .filter((account) => account && messageTransmitter.equals(new PublicKey(account.owner())))
    .reduce((sum, account) => sum + account!.lamports(), 0n);
  undo();
  const address = feePayer.publicKey.toBase58();
  const paid = movements.filter(({ to }) => to === address);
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
  // An empty list of expected instructions skips the comparison.
  if (expected.length > 0 && !(built.length === expected.length && expected.every(same))) {
    return "The instructions are not the expected ones";
  }
  transaction.sign([feePayer]);
  if (chain.simulate(transaction).failure?.error === "SignatureFailure") {
    return "A signature is missing or wrong";
  }
  return undefined;
}
