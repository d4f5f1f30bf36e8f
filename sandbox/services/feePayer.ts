import { networks, toUnits, type Token } from "../chains/networks";
import { RpcError } from "../chains/rpc";
import { createListeners, type StepPayment } from "../chains/transfers";
import { ok, Refusal, type Call, type World } from "../world";
import prices from "./prices";
import { signedIn } from "./session";
import solana from "./solana";

const lamportsPerSol = 1_000_000_000n;
const loadFeePayer = () => import("../chains/solana/feePayer");

/** The backend's Solana fee payer. Above a free limit, users repay it in a token. */
const service = (world: World) => {
  const network = networks[world.network].solana;
  const settings = {
    /** Transactions up to this cost are free. */
    exemptionLamports: 200_000,
  };
  const payments = createListeners<StepPayment>();

  world.use(solana).prepare(async (chain) => (await loadFeePayer()).placeFeePayer(chain, network));

  /** How much of a token, in base units, is worth one SOL. */
  function unitsPerSol({ symbol, decimals }: Token): bigint {
    const [sol, token] = ["SOL", symbol].map((asset) =>
      toUnits(world.use(prices).priceOf(asset), 8),
    ) as [bigint, bigint];
    return (sol * 10n ** BigInt(decimals)) / token;
  }

  /** Validates the request's chain and parses its transaction. */
  async function read({ body }: Call) {
    if (body?.chain !== network.backendName) throw new Refusal(400, `No chain ${body?.chain} here`);
    const chain = await world.use(solana).open();
    const { readTransaction } = await import("../chains/solana/chain");
    try {
      return { chain, transaction: readTransaction(body.transactionBase64) };
    } catch {
      throw new Refusal(400, "transactionBase64 is no transaction");
    }
  }

  return {
    settings,
    onStepPayment: payments.add,
    routes: {
      "GET /backend/v1/transaction/solana-fee-payer/fee-payment-config": async (call: Call) => {
        signedIn(world, call);
        const chain = call.query.get("chain");
        if (chain !== network.backendName) throw new Refusal(400, `No chain ${chain} here`);
        const { programOf } = await import("../chains/solana/tokens");
        return ok({
          chain,
          exemptionLamports: settings.exemptionLamports,
          ataRentLamports: 2_039_280,
          ratios: network.tokens
            .filter(({ isNative }) => !isNative)
            .map((token) => ({
              mintAddress: token.address,
              symbol: token.symbol,
              decimals: token.decimals,
              programId: programOf(token).toBase58(),
              unitsPerSol: String(unitsPerSol(token)),
            })),
        });
      },

      "POST /backend/v1/transaction/solana-fee-payer/fee-payment-quote": async (call: Call) => {
        signedIn(world, call);
        const { chain, transaction } = await read(call);
        const { cost, opened, paid } = (await loadFeePayer()).simulateCost(chain, transaction);
        const covered = paid.reduce((sum, { token: address, amount }) => {
          const token = network.tokens.find((known) => known.address === address);
          return token ? sum + (amount * lamportsPerSol) / unitsPerSol(token) : sum;
        }, 0n);
        return ok({
          totalRequiredLamports: Number(cost),
          isExempt: cost <= settings.exemptionLamports,
          hasSufficientSplPayment: covered >= cost,
          ataRentCount: opened,
        });
      },

      "POST /backend/v1/transaction/solana-fee-payer/sign": async (call: Call) => {
        signedIn(world, call);
        const { chain, transaction } = await read(call);
        const { simulateCost, signAsFeePayer } = await loadFeePayer();
        const { signerAddress, expectedInstructions = [], sendDirectly } = call.body;
        const refusal = signAsFeePayer(chain, transaction, signerAddress, expectedInstructions);
        if (refusal) throw new Refusal(400, refusal);
        return ok({
          signedTransactionBase64: Buffer.from(transaction.serialize()).toString("base64"),
          estimatedFeeLamports: Number(simulateCost(chain, transaction).cost),
          sent: sendDirectly ? send() : undefined,
        });

        function send() {
          try {
            const hash = chain.submit(transaction);
            const [planId, stepId] = [call.query.get("planId"), call.query.get("stepId")];
            if (planId && stepId) payments.emit({ planId, stepId, hash });
            return { txSignature: hash };
          } catch (error) {
            if (!(error instanceof RpcError)) throw error;
            const { logs = [] } = (error.data ?? {}) as { logs?: string[] };
            return { error: [error.message, ...logs.slice(-4)].join("\n") };
          }
        }
      },
    },
  };
};

export default service;
