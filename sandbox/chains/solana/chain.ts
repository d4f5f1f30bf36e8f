import {
  createAssociatedTokenAccountIdempotentInstruction,
  createTransferCheckedInstruction,
} from "@solana/spl-token";
import {
  Keypair,
  PublicKey,
  SystemProgram,
  TransactionMessage,
  VersionedTransaction,
} from "@solana/web3.js";
import { randomBytes } from "node:crypto";
import { sandboxSeed } from "../../keys";
import { tokenOf, toUnits, type Chain, type Token } from "../networks";
import { RpcError } from "../rpc";
import type { ChainTransfer } from "../transfers";
import { toBase58 } from "./base58";
import { createEngine, type Outcome, type TokenBalance } from "./engine";
import { failure, type Failure } from "./errors";
import { mintOf, placeMint, placeTokenAccount, programOf, tokenAccountOf } from "./tokens";

export interface Landed {
  signature: string;
  slot: number;
  /** Milliseconds since 1970 on the world's clock. */
  time: number;
  failure: Failure | undefined;
  /** The transaction's account keys. */
  addresses: string[];
  /** Those of all signers; the first is the transaction's id. */
  signatures: string[];
  /** LiteSVM has none of version 1, so a test gives a transaction that version once it has landed. */
  version: "legacy" | 0 | 1;
  tokenBalances: TokenBalance[];
}

/** Failures and other changes that a test can inject. */
export interface SolanaFaults {
  /** This many of the next transactions are accepted and then dropped. */
  lose: number;
  /** Runs once, between the next transaction's preflight and its execution. */
  beforeExecution?: (() => void) | undefined;
  /** Milliseconds on the world's clock until a transaction is confirmed. */
  confirmAfter: number;
  /** A new blockhash is valid for so many blocks. */
  blocksOfBlockhash: number;
}

const slotTime = 400;
/** Some slots get no block, so a chain's slots are ahead of its block heights. */
const emptySlots = 1000;

/** The key pair of one of the sandbox's named accounts. The settings list some of their addresses. */
export const sandboxKeypair = (name: string) => Keypair.fromSeed(sandboxSeed(name));

/**
 * Parses a legacy or V0 transaction. Malformed bytes must never reach LiteSVM, which aborts the
 * process.
 */
export function readTransaction(text: unknown, encoding = "base64"): VersionedTransaction {
  if (encoding !== "base64") throw new RpcError(-32602, `unsupported encoding: ${encoding}`);
  const bytes = Buffer.from(String(text), "base64");
  try {
    const transaction = VersionedTransaction.deserialize(bytes);
    if (bytes.equals(transaction.serialize())) return transaction;
  } catch {
    // Refused below.
  }
  throw new RpcError(-32602, "failed to deserialize the transaction");
}

/** The result of `simulateTransaction` as a node reports it. */
export const simulationOf = ({ failure, logs, unitsConsumed }: Outcome) => ({
  err: failure?.error ?? null,
  logs,
  unitsConsumed,
  accounts: null,
  innerInstructions: null,
  returnData: null,
});

export type SolanaChain = ReturnType<typeof openSolana>;

/** A Solana node with the tokens that the app knows. */
export function openSolana(
  network: Chain,
  now: () => number,
  onTransfer: (transfer: ChainTransfer) => void,
) {
  const engine = createEngine();
  const begin = now();
  const blockHeight = () => Math.floor((now() - begin) / slotTime) + 1;
  const slot = () => blockHeight() + emptySlots;
  /** The last block in which a transaction with the blockhash can land. */
  const lastHeights = new Map<string, number>();
  const landed = new Map<string, Landed>();
  const faults: SolanaFaults = { lose: 0, confirmAfter: 0, blocksOfBlockhash: 150 };
  const outsider = sandboxKeypair("outsider");
  /** Transfers made during setup are not reported. */
  let live = false;

  function latestBlockhash() {
    const blockhash = toBase58(randomBytes(32));
    const lastValidBlockHeight = blockHeight() + faults.blocksOfBlockhash;
    lastHeights.set(blockhash, lastValidBlockHeight);
    return { blockhash, lastValidBlockHeight };
  }

  const signatureOf = ({ signatures }: VersionedTransaction) => toBase58(signatures[0]!);
  const isExpired = ({ message }: VersionedTransaction) =>
    blockHeight() > (lastHeights.get(message.recentBlockhash) ?? 0);

  /** Simulates a transaction against the current state. */
  function simulate(transaction: VersionedTransaction, checkSignatures = true): Outcome {
    const refuse = (name: string) => ({ failure: failure(name), logs: [], unitsConsumed: 0 });
    if (isExpired(transaction)) return refuse("BlockhashNotFound");
    if (landed.has(signatureOf(transaction))) return refuse("AlreadyProcessed");
    const outcome = engine.execute(transaction, checkSignatures);
    outcome.undo();
    return outcome;
  }

  /** Submits a transaction. As on a real node, one that fails its preflight is never sent. */
  function submit(transaction: VersionedTransaction, { skipPreflight = false } = {}): string {
    const signature = signatureOf(transaction);
    if (!skipPreflight) {
      const checked = simulate(transaction);
      if (checked.failure?.error === "SignatureFailure") {
        throw new RpcError(-32003, "Transaction signature verification failure");
      }
      if (checked.failure) {
        const message = `Transaction simulation failed: ${checked.failure.text}`;
        throw new RpcError(-32002, message, simulationOf(checked));
      }
    }
    if (faults.lose > 0) {
      faults.lose--;
      return signature;
    }
    faults.beforeExecution?.();
    faults.beforeExecution = undefined;
    // A transaction that is expired, a duplicate or unable to pay its fee is dropped silently.
    if (isExpired(transaction) || landed.has(signature)) return signature;
    const { accounts, movements, tokenBalances, failure } = engine.execute(transaction);
    if (typeof failure?.error === "string") return signature;
    const addresses = accounts.map((account) => account.toBase58());
    const signatures = transaction.signatures.map(toBase58);
    landed.set(signature, {
      signature,
      signatures,
      version: transaction.version,
      slot: slot(),
      time: now(),
      failure,
      addresses,
      tokenBalances,
    });
    if (live) {
      for (const [logIndex, movement] of movements.entries()) {
        onTransfer({
          networkId: network.networkId,
          transactionHash: signature,
          blockNumber: slot(),
          logIndex,
          time: now(),
          ...movement,
        });
      }
    }
    return signature;
  }

  /** The outsider pays the fee and the rent, so that a sender needs no SOL. */
  function transfer(sender: Keypair, to: string, token: Token, units: bigint): string {
    const [payer, from, owner] = [outsider.publicKey, sender.publicKey, new PublicKey(to)];
    const [mint, program] = [mintOf(token), programOf(token)];
    const account = tokenAccountOf(token, owner);
    const instructions = token.isNative
      ? [SystemProgram.transfer({ fromPubkey: from, toPubkey: owner, lamports: units })]
      : [
          createAssociatedTokenAccountIdempotentInstruction(payer, account, owner, mint, program),
          createTransferCheckedInstruction(
            tokenAccountOf(token, from),
            mint,
            account,
            from,
            units,
            token.decimals,
            [],
            program,
          ),
        ];
    const { blockhash: recentBlockhash } = latestBlockhash();
    const message = new TransactionMessage({ payerKey: payer, recentBlockhash, instructions });
    const transaction = new VersionedTransaction(message.compileToLegacyMessage());
    transaction.sign([outsider, sender]);
    return submit(transaction);
  }

  /** Sends whole tokens, or SOL, from an account outside the app. */
  function fund(to: string, symbol: string, amount: string): string {
    const token = tokenOf(network, symbol);
    return transfer(outsider, to, token, toUnits(amount, token.decimals));
  }

  /** Sends base units from one of the sandbox's named accounts. */
  const payFrom = (account: string, to: string, symbol: string, units: bigint) =>
    transfer(sandboxKeypair(account), to, tokenOf(network, symbol), units);

  /** Creates base units of a token, without a transaction. */
  function mint(to: string, symbol: string, units: bigint) {
    const total = balanceOf(to, symbol) + units;
    placeTokenAccount(engine, tokenOf(network, symbol), new PublicKey(to), total);
  }

  function balanceOf(owner: string, symbol: string): bigint {
    const token = tokenOf(network, symbol);
    const key = new PublicKey(owner);
    return token.isNative
      ? (engine.read(key)?.lamports() ?? 0n)
      : (engine.holdingIn(engine.read(tokenAccountOf(token, key)))?.amount ?? 0n);
  }

  engine.place(outsider.publicKey, SystemProgram.programId, undefined, 10n ** 15n);
  for (const token of network.tokens.filter(({ isNative }) => !isNative)) {
    const supply = 10n ** BigInt(token.decimals + 9);
    placeMint(engine, token, supply);
    placeTokenAccount(engine, token, outsider.publicKey, supply);
  }

  return {
    engine,
    faults,
    landed,
    slot,
    blockHeight,
    latestBlockhash,
    simulate,
    submit,
    fund,
    payFrom,
    mint,
    balanceOf,
    goLive: () => void (live = true),
  };
}
