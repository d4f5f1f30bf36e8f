import {
  ASSOCIATED_TOKEN_PROGRAM_ID,
  TOKEN_2022_PROGRAM_ID,
  TOKEN_PROGRAM_ID,
} from "@solana/spl-token";
import {
  AddressLookupTableAccount,
  ComputeBudgetProgram,
  PublicKey,
  SystemProgram,
  TransactionInstruction,
  TransactionMessage,
  VersionedTransaction,
} from "@solana/web3.js";
import type { Token } from "../../chains/networks";
import { sandboxKeypair, type SolanaChain } from "../../chains/solana/chain";
import { placeTokenAccount, tokenAccountOf } from "../../chains/solana/tokens";
import { solanaPool } from "./venues";

const table = sandboxKeypair("swap table").publicKey;
const vaultOf = (token: Token) => tokenAccountOf(token, new PublicKey(solanaPool));

/** The router's first four accounts. */
const programs = [
  TOKEN_PROGRAM_ID,
  TOKEN_2022_PROGRAM_ID,
  ASSOCIATED_TOKEN_PROGRAM_ID,
  SystemProgram.programId,
];

/** What the pools pay for an amount; undefined when no pool trades the two mints. */
export type OutputOf = (
  inputMint: string,
  outputMint: string,
  amount: bigint,
) => bigint | undefined;

/** Fills the pools and emulates the router program. */
export function placeRouter(
  { engine }: SolanaChain,
  router: string,
  tokens: Token[],
  outputOf: OutputOf,
) {
  for (const token of tokens) {
    placeTokenAccount(engine, token, new PublicKey(solanaPool), 10n ** BigInt(token.decimals + 7));
  }
  engine.placeTable(table, tokens.map(vaultOf));

  engine.play(router, ({ accounts, signers, data }) => {
    const bytes = Buffer.from(data);
    if (bytes.length !== 17 || bytes[0] !== 0) throw new Error("InvalidInstructionData");
    const [amount, minimum] = [bytes.readBigUInt64LE(1), bytes.readBigUInt64LE(9)];
    const [user, source, destination, inputVault, outputVault] = accounts.slice(4);
    if (!user || !source || !destination || !inputVault || !outputVault) {
      throw new Error("NotEnoughAccountKeys");
    }
    const [sold, bought, poolInput, poolOutput] = [
      source,
      destination,
      inputVault,
      outputVault,
    ].map((account) => engine.holdingIn(engine.read(account)));
    // The real router would open a missing account with the user's SOL, and our users have none.
    if (!sold || !bought) throw new Error("insufficient lamports");
    if (!signers[4] || !sold.owner.equals(user)) throw new Error("InvalidOwner");
    if (!poolInput?.mint.equals(sold.mint) || !poolOutput?.mint.equals(bought.mint)) {
      throw new Error("InvalidVault");
    }
    const output = outputOf(sold.mint.toBase58(), bought.mint.toBase58(), amount);
    if (!output || output < minimum) {
      throw Object.assign(new Error("exceeds desired slippage limit"), { code: 38 });
    }
    engine.changeHolding(source, -amount);
    engine.changeHolding(inputVault, amount);
    engine.changeHolding(outputVault, -output);
    engine.changeHolding(destination, output);
  });
}

interface Order {
  router: string;
  input: Token;
  output: Token;
  amount: bigint;
  minimum: bigint;
  wallet: string;
  inputAccount: string;
  outputAccount: string;
  microLamports: bigint;
}

/** The transaction as the trade API builds it: the wallet pays the network fee. */
export function buildRouterTransaction(chain: SolanaChain, order: Order): string {
  const wallet = new PublicKey(order.wallet);
  const data = Buffer.alloc(17);
  data.writeBigUInt64LE(order.amount, 1);
  data.writeBigUInt64LE(order.minimum, 9);
  const writable = [
    new PublicKey(order.inputAccount),
    new PublicKey(order.outputAccount),
    vaultOf(order.input),
    vaultOf(order.output),
  ];
  const swap = new TransactionInstruction({
    programId: new PublicKey(order.router),
    keys: [
      ...programs.map((pubkey) => ({ pubkey, isSigner: false, isWritable: false })),
      { pubkey: wallet, isSigner: true, isWritable: true },
      ...writable.map((pubkey) => ({ pubkey, isSigner: false, isWritable: true })),
    ],
    data,
  });
  const state = AddressLookupTableAccount.deserialize(chain.engine.read(table)!.data());
  const message = new TransactionMessage({
    payerKey: wallet,
    recentBlockhash: chain.latestBlockhash().blockhash,
    instructions: [
      ComputeBudgetProgram.setComputeUnitPrice({ microLamports: order.microLamports }),
      ComputeBudgetProgram.setComputeUnitLimit({ units: 600_000 }),
      swap,
    ],
  }).compileToV0Message([new AddressLookupTableAccount({ key: table, state })]);
  return Buffer.from(new VersionedTransaction(message).serialize()).toString("base64");
}
