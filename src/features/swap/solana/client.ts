import type {
  Connection,
  PublicKey,
  TransactionInstruction,
  VersionedTransaction,
} from "@solana/web3.js";
import { loadSolana } from "@/wallet/libraries";
import { readTable } from "@/wallet/solana/feePayment";
import { readMint } from "@/wallet/solana/reads";
import { calculateGrossUpFeeAmount, type SolanaFeeCollectionConfig } from "../fees";
import { calculateMinOutputAmount } from "../rates";
import { takeRouterInstruction } from "./routerInstruction";
import { SWAP_CONFIG_SOLANA, SWAP_DEFAULTS, type SolanaNetwork } from "./settings";
import { fetchQuote, fetchTransactions, type QuoteReply } from "./tradeApi";

/*
 * Swaps SPL tokens on Raydium's pools. Native SOL is not wrapped or unwrapped.
 */

const source = "Raydium";
const maxTransactionBytes = 1232;

export interface RaydiumClient {
  connection: Connection;
  network: SolanaNetwork;
  owner: PublicKey;
}

/** Amounts are in base units. */
export interface RaydiumSwapQuote {
  inputMint: PublicKey;
  outputMint: PublicKey;
  inputAmount: bigint;
  outputAmount: bigint;
  minOutputAmount: bigint;
  slippageBps: number;
  /** A fraction. */
  priceImpact: number;
  source: string;
  routes: { poolType: string; outputMint: string }[];
  timestamp: number;
  /** The trade API builds the transaction from its own reply. */
  reply: QuoteReply;
}

interface QuoteRequest {
  network: SolanaNetwork;
  inputMint: PublicKey;
  outputMint: PublicKey;
  /** What is swapped. The swap fee comes on top. */
  amount: bigint;
  side: "exactIn";
  slippageBps?: number | undefined;
  /** Doesn't change the quote, because the fee is a transfer of its own. */
  feeConfig?: SolanaFeeCollectionConfig | undefined;
}

interface BuildRequest {
  quote: RaydiumSwapQuote;
  userAddress: PublicKey;
  /** Without it the user pays the network fee and the rent in SOL. */
  feePayer?: PublicKey | undefined;
  feeConfig?: SolanaFeeCollectionConfig | undefined;
  /** The swap fee. By default it is worked out from the quote's input. */
  feeAmountOverride?: bigint | undefined;
}

export const createRaydiumClient = (client: RaydiumClient) => Promise.resolve(client);

export async function getSwapQuote(
  _client: RaydiumClient,
  { network, inputMint, outputMint, amount, slippageBps = SWAP_DEFAULTS.slippageBps }: QuoteRequest,
): Promise<RaydiumSwapQuote> {
  const { minSlippageBps, maxSlippageBps } = SWAP_DEFAULTS;
  if (slippageBps < minSlippageBps || slippageBps > maxSlippageBps) {
    throw new Error(`Slippage must be between ${minSlippageBps} and ${maxSlippageBps} bps`);
  }
  const reply = await fetchQuote(network, {
    inputMint: inputMint.toBase58(),
    outputMint: outputMint.toBase58(),
    amount: String(amount),
    slippageBps: String(slippageBps),
  });
  const { data } = reply;
  const outputAmount = BigInt(data.outputAmount);
  const minOutputAmount = BigInt(data.otherAmountThreshold);
  const isAsRequested =
    data.inputMint === inputMint.toBase58() &&
    data.outputMint === outputMint.toBase58() &&
    BigInt(data.inputAmount) === amount;
  // The API may round the minimum down by one more unit than we do.
  const fitsSlippage =
    minOutputAmount <= outputAmount &&
    minOutputAmount + 1n >= calculateMinOutputAmount(outputAmount, slippageBps);
  if (!isAsRequested || !fitsSlippage || outputAmount === 0n) {
    throw new Error("The swap quote doesn't match the request");
  }
  return {
    inputMint,
    outputMint,
    inputAmount: amount,
    outputAmount,
    minOutputAmount,
    slippageBps,
    priceImpact: Number(data.priceImpactPct) / 100,
    source,
    routes: data.routePlan.map(({ poolId, outputMint: mint }) => ({
      poolType: `${source} (${poolId})`,
      outputMint: mint,
    })),
    timestamp: Date.now(),
    reply,
  };
}

/** Composes an unsigned transaction around the router's instruction, which alone comes from the API. */
export async function buildSwapTransaction(client: RaydiumClient, request: BuildRequest) {
  const { ComputeBudgetProgram, TransactionMessage, VersionedTransaction } = await loadSolana();
  const payerKey = request.feePayer ?? request.userAddress;
  const [{ swap, tables }, openings, feeInstructions] = await Promise.all([
    fetchSwapInstruction(client, request),
    openRouteAccounts(client, request, payerKey),
    collectFee(client, request, payerKey),
  ]);
  const latest = await client.connection.getLatestBlockhash("confirmed");
  const message = new TransactionMessage({
    payerKey,
    recentBlockhash: latest.blockhash,
    instructions: [
      ComputeBudgetProgram.setComputeUnitLimit({ units: SWAP_DEFAULTS.computeUnits }),
      ComputeBudgetProgram.setComputeUnitPrice({ microLamports: SWAP_DEFAULTS.computeUnitPrice }),
      ...openings,
      ...feeInstructions,
      swap,
    ],
  });
  const transaction = new VersionedTransaction(message.compileToV0Message(tables));
  checkTransactionSize(transaction);
  return { transactions: [transaction], lastValidBlockHeight: latest.lastValidBlockHeight };
}

export function checkTransactionSize(transaction: VersionedTransaction) {
  let size = Infinity;
  try {
    size = transaction.serialize().length;
  } catch {
    // @solana/web3.js throws when the message alone overruns a packet.
  }
  if (size > maxTransactionBytes) throw new Error("The swap route is too long for one transaction");
}

/** An owner's associated token account. Stocks belong to Token-2022, so the mint names the program. */
async function tokenAccountOf({ network }: RaydiumClient, mint: PublicKey, owner: PublicKey) {
  const library = await loadSolana();
  const { program, decimals } = await readMint(mint.toBase58(), network);
  const address = library.getAssociatedTokenAddressSync(mint, owner, true, program);
  const opening = (payer: PublicKey) =>
    library.createAssociatedTokenAccountIdempotentInstruction(payer, address, owner, mint, program);
  return { address, program, decimals, opening };
}

async function fetchSwapInstruction(
  client: RaydiumClient,
  { quote, userAddress: user, feePayer }: BuildRequest,
) {
  const { Buffer, TransactionMessage, VersionedTransaction } = await loadSolana();
  const [{ address: sellAccount }, { address: buyAccount }] = await Promise.all([
    tokenAccountOf(client, quote.inputMint, user),
    tokenAccountOf(client, quote.outputMint, user),
  ]);
  const encoded = await fetchTransactions(client.network, {
    swapResponse: quote.reply,
    wallet: user.toBase58(),
    inputAccount: sellAccount.toBase58(),
    outputAccount: buyAccount.toBase58(),
  });
  const messages = encoded.map(
    (text) => VersionedTransaction.deserialize(Buffer.from(text, "base64")).message,
  );
  const tables = await Promise.all(
    messages
      .flatMap(({ addressTableLookups }) => addressTableLookups)
      .map(({ accountKey }) => readTable(client.connection, accountKey)),
  );
  const instructions = messages.flatMap(
    (message) =>
      TransactionMessage.decompile(message, { addressLookupTableAccounts: tables }).instructions,
  );
  const swap = takeRouterInstruction(instructions, {
    router: SWAP_CONFIG_SOLANA[client.network].router,
    amount: quote.inputAmount,
    minimum: quote.minOutputAmount,
    user,
    sellAccount,
    buyAccount,
    feePayer,
  });
  return { swap, tables };
}

/** The router would open missing accounts itself, but with the user's SOL, and our users have none. */
async function openRouteAccounts(
  client: RaydiumClient,
  { quote, userAddress }: BuildRequest,
  payer: PublicKey,
) {
  const { PublicKey } = await loadSolana();
  const mints = [...new Set(quote.routes.map(({ outputMint }) => outputMint))];
  const accounts = await Promise.all(
    mints.map((mint) => tokenAccountOf(client, new PublicKey(mint), userAddress)),
  );
  return accounts.map(({ opening }) => opening(payer));
}

async function collectFee(
  client: RaydiumClient,
  { quote, userAddress, feeConfig, feeAmountOverride }: BuildRequest,
  payer: PublicKey,
): Promise<TransactionInstruction[]> {
  if (!feeConfig) return [];
  const fee = feeAmountOverride ?? calculateGrossUpFeeAmount(quote.inputAmount, feeConfig.feeBps);
  if (fee <= 0n) return [];
  const { createTransferCheckedInstruction, PublicKey } = await loadSolana();
  const from = await tokenAccountOf(client, quote.inputMint, userAddress);
  const to = await tokenAccountOf(client, quote.inputMint, new PublicKey(feeConfig.feeCollector));
  const transfer = createTransferCheckedInstruction(
    from.address,
    quote.inputMint,
    to.address,
    userAddress,
    fee,
    from.decimals,
    [],
    from.program,
  );
  return [to.opening(payer), transfer];
}
