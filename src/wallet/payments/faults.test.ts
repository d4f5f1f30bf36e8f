import { networks, tokenOf } from "../../../sandbox/chains/networks";
import { walletOf } from "../../../sandbox/keys";
import base from "../../../sandbox/services/base";
import solana from "../../../sandbox/services/solana";
import { useSandbox } from "@/core/testing/sandbox";
import { SOLANA_FEE_PAYER } from "@/core/constants";
import { signedInUserId } from "@/core/session/tokenManager";
import { addToastHost } from "@/ui/toast/toast";
import { buildSplTokenTransfer } from "../solana/builders";
import {
  afterRestart,
  faults,
  requestsToBreak,
  useFaultyNetwork,
  type Fault,
} from "../testing/faultSweep";
import type * as PayModule from "../testing/pay";
import type * as FollowerModule from "./follower";
import { startedPayments } from "./journal";
import type { Payment } from "./pay";

const sandbox = useSandbox();
beforeAll(() => Promise.all([chainOf("base").open(), chainOf("solana").open()]), 60_000);
const network = useFaultyNetwork();

type Chain = "base" | "solana";
const chainOf = (chain: Chain) =>
  chain === "base" ? sandbox.world.use(base) : sandbox.world.use(solana);
const addressOf = (person: number, chain: Chain) =>
  walletOf(sandbox.world.people[person]!.id)[chain === "base" ? "ethereum" : "solana"].address;

const toasts: string[] = [];
addToastHost({ show: ({ type }) => toasts.push(type), hide: () => {} });
const amount = 10_000n;

function transferOn(chain: Chain) {
  const tokenAddress = tokenOf(networks.test[chain], "USDC").address;
  const transfer = { toAddress: addressOf(1, chain), tokenAddress, amount };
  return { flow: "send", transfer, confirmedAt: Date.now() };
}

function cosignedTransfer(): Payment {
  const { toAddress, tokenAddress } = transferOn("solana").transfer;
  return {
    flow: "swap",
    summary: { payee: toAddress, token: tokenAddress, amount },
    confirmedAt: Date.now(),
    async buildTransaction() {
      const { transaction } = await buildSplTokenTransfer({
        fromAddress: addressOf(0, "solana"),
        toAddress,
        mintAddress: tokenAddress,
        amount,
        paymasterAddress: SOLANA_FEE_PAYER,
        chainId: "solana-devnet",
      });
      return { transaction, lastValidBlockHeight: transaction.lastValidBlockHeight! };
    },
  };
}

/** The user says yes whenever the app asks whether to send a payment again. */
async function startApp(chain: Chain) {
  const { payAs, followOpenPayments } = afterRestart(() => ({
    ...jest.requireActual<typeof PayModule>("../testing/pay"),
    ...jest.requireActual<typeof FollowerModule>("./follower"),
  }));
  const chainId = chain === "base" ? "base-sepolia" : "solana-devnet";
  const pay = (await network.run(payAs(sandbox, "ann", chainId, async () => true)))!;
  const stop = followOpenPayments(signedInUserId(), () => {});
  return { pay, stop };
}

/** Plays a user who wants to pay once and believes what the app says. */
async function payOnceDespite(
  chain: Chain,
  paymentOf: () => Payment,
  planned?: { request: string; fault: Fault },
) {
  const balance = () => network.run(chainOf(chain).balanceOf(addressOf(1, chain), "USDC"));
  network.plan();
  const before = (await balance())!;
  let app = await startApp(chain);
  toasts.length = 0;
  network.plan(planned);

  let reported = (await network.run(app.pay(paymentOf())))?.status;
  const requests = [...network.requests()];
  if (network.wasAppClosed()) {
    app.stop();
    app = await startApp(chain);
    await network.wait(3000);
  } else if (reported === "unknown") {
    await network.wait(6 * 60_000);
  }
  const isSettled = reported === "confirmed" || reported === "failed";
  if (!isSettled && toasts.length > 0) reported = toasts[0] === "success" ? "confirmed" : "failed";
  else if (reported === "unknown") throw new Error("The user was never told how the payment ended");
  else if (!isSettled) reported = (await network.run(app.pay(paymentOf())))!.status;

  await network.wait(planned?.fault === "app closed" ? 30_000 : 0);
  app.stop();
  const paid = (await balance())! - before;
  return { reported, paid, requests, journal: await startedPayments() };
}

// A send and a withdrawal are the same transfer here; they differ only in their screens.
describe.each<[string, Chain, () => Payment, string[]]>([
  [
    "a transfer on Base",
    "base",
    () => transferOn("base"),
    ["eth_sendUserOperation #1", "eth_getUserOperationReceipt #1"],
  ],
  [
    "a transfer on Solana",
    "solana",
    () => transferOn("solana"),
    ["POST sign #1", "sendTransaction #1"],
  ],
  ["a transaction that the backend broadcasts", "solana", cosignedTransfer, ["POST sign #1"]],
])("%s", (_, chain, paymentOf, critical) => {
  let undisturbed: string[];
  beforeAll(async () => {
    ({ requests: undisturbed } = await payOnceDespite(chain, paymentOf));
    expect(undisturbed).toEqual(expect.arrayContaining(critical));
  });

  test.each(faults)(
    "is paid at most once and reported truthfully: %s",
    async (fault) => {
      for (const request of requestsToBreak(critical, undisturbed)) {
        const { reported, paid, journal } = await payOnceDespite(chain, paymentOf, {
          request,
          fault,
        });
        expect({ request, reported, paid, journal }).toEqual({
          request,
          journal: [],
          ...(paid === 0n ? { reported: "failed", paid } : { reported: "confirmed", paid: amount }),
        });
      }
    },
    600_000,
  );

  test.each([{ seconds: 2 }, { seconds: 10 }, { seconds: 10, every: 2 }])(
    "is paid twice when the user does so twice while replies are old: %j",
    async (lag) => {
      sandbox.lag(lag);
      for (let count = 0; count < 2; count++) {
        expect(await payOnceDespite(chain, paymentOf)).toMatchObject({
          reported: "confirmed",
          paid: amount,
          journal: [],
        });
      }
      sandbox.lag();
    },
    60_000,
  );

  test("is paid once, and its end is told once the replica that stands still is gone", async () => {
    const balance = () => network.run(chainOf(chain).balanceOf(addressOf(1, chain), "USDC"));
    const before = (await balance())!;
    toasts.length = 0;
    network.plan();
    sandbox.lag({ standsStill: true });
    const { pay, stop } = await startApp(chain);
    expect(await network.run(pay(paymentOf()))).toMatchObject({ status: "unknown" });
    await network.wait(20_000);
    expect(toasts).toEqual([]);
    sandbox.lag();
    await network.wait(20_000);
    stop();
    expect([toasts, (await balance())! - before]).toEqual([["success"], amount]);
  });
});
