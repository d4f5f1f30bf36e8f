import type { PublicKey, Transaction, TransactionInstruction } from "@solana/web3.js";
import { logger } from "@/core/logger";
import type { ChainId } from "../chains";
import { loadSolana } from "../libraries";
import { getSolanaConnection } from "./connection";
import { expectedInstructionsOf, type ExpectedInstruction } from "./encoding";
import { hasAta, readMint } from "./reads";

const log = logger.child({ module: "solanaBuilders" });

interface Transfer {
  fromAddress: string;
  toAddress: string;
  /** In base units. */
  amount: bigint;
  /** Who pays for the transaction: the backend's fee payer, or the sender. */
  paymasterAddress: string;
  chainId?: ChainId | undefined;
}

export interface SolanaTransferBuild {
  /** Unsigned. */
  transaction: Transaction;
  requiredSigners: string[];
  /** Whether it creates the recipient's associated token account. */
  includesAtaCreation: boolean;
  /** In lamports. */
  estimatedFee: bigint;
  expectedInstructions: ExpectedInstruction[];
}

async function build(
  instructions: TransactionInstruction[],
  { fromAddress, paymasterAddress, chainId }: Transfer,
  includesAtaCreation = false,
): Promise<SolanaTransferBuild> {
  const { PublicKey, Transaction } = await loadSolana();
  const connection = await getSolanaConnection(chainId);
  const latest = await connection.getLatestBlockhash("confirmed");
  const transaction = new Transaction({ feePayer: new PublicKey(paymasterAddress), ...latest });
  transaction.add(...instructions);
  log.info("Solana transfer built", { ...latest, includesAtaCreation });
  return {
    transaction,
    requiredSigners: [fromAddress, paymasterAddress],
    includesAtaCreation,
    estimatedFee: includesAtaCreation ? 7000n : 5000n,
    expectedInstructions: expectedInstructionsOf(transaction),
  };
}

export async function buildSplTokenTransfer(
  transfer: Transfer & { mintAddress: string },
): Promise<SolanaTransferBuild> {
  const { mintAddress, fromAddress, toAddress, amount, paymasterAddress, chainId } = transfer;
  const library = await loadSolana();
  const { program, decimals } = await readMint(mintAddress, chainId ?? "solana");
  const [mint, from, to] = [mintAddress, fromAddress, toAddress].map(
    (address) => new library.PublicKey(address),
  ) as [PublicKey, PublicKey, PublicKey];
  const accountOf = (owner: PublicKey) =>
    library.getAssociatedTokenAddressSync(mint, owner, false, program);
  const [source, destination] = [accountOf(from), accountOf(to)];

  const opens = !(await hasAta(mintAddress, toAddress, chainId));
  // Somebody may have opened it since, or the node that was asked lags behind an earlier transfer.
  const opening = library.createAssociatedTokenAccountIdempotentInstruction(
    new library.PublicKey(paymasterAddress),
    destination,
    to,
    mint,
    program,
  );
  const moving = program.equals(library.TOKEN_2022_PROGRAM_ID)
    ? library.createTransferCheckedInstruction(
        source,
        mint,
        destination,
        from,
        amount,
        decimals,
        [],
        program,
      )
    : library.createTransferInstruction(source, destination, from, amount, [], program);
  return build(opens ? [opening, moving] : [moving], transfer, opens);
}

export async function buildSolTransfer(transfer: Transfer): Promise<SolanaTransferBuild> {
  const { PublicKey, SystemProgram } = await loadSolana();
  const moving = SystemProgram.transfer({
    fromPubkey: new PublicKey(transfer.fromAddress),
    toPubkey: new PublicKey(transfer.toAddress),
    lamports: transfer.amount,
  });
  return build([moving], transfer);
}

/** Whether the fee payer could sign a transaction as it stands, and if not, why. */
export function validateForPaymaster(
  { feePayer, recentBlockhash, signatures }: Transaction,
  expectedFeePayer: string,
  expectedSigner: string,
): { valid: boolean; errors: string[] } {
  const errors: string[] = [];
  const payer = feePayer?.toBase58();
  if (!payer) errors.push("Transaction has no feePayer set");
  else if (payer !== expectedFeePayer) {
    errors.push(`Expected feePayer ${expectedFeePayer}, got ${payer}`);
  }
  if (!recentBlockhash) errors.push("Transaction has no recentBlockhash");
  if (!signatures.some(({ publicKey }) => publicKey.toBase58() === expectedSigner)) {
    errors.push(`Expected signer ${expectedSigner} not found in transaction signatures`);
  }
  return { valid: errors.length === 0, errors };
}
