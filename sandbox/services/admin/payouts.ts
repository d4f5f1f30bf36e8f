import { randomUUID } from "node:crypto";
import { networks, tokenOf } from "../../chains/networks";
import type { ChainTransfer } from "../../chains/transfers";
import { numberedPage } from "../../paging";
import { ok, Refusal, type Call, type World } from "../../world";
import ledger, { payoutRecordOf } from "../ambassador/ledger";
import profiles from "../ambassador/profiles";
import { iso, rewardTypes, sumOf, type Ambassador, type Payout } from "../ambassador/records";
import base from "../base";
import { signedInAdmin } from "../session";
import { addressOn } from "../vaults";

const UNITS_PER_CENT = 10_000n;

const isSame = (hex: string | null, other: unknown) =>
  hex?.toLowerCase() === String(other).toLowerCase();

/**
 * Staff pay creators from their own wallet and report the transfer. Nobody promises that the real
 * backend refuses a second record beside an open one, or one for more than is owed, so this accepts
 * both: only the app keeps a creator from being paid twice.
 */
const service = (world: World) => {
  const network = networks[world.network];
  const creators = world.use(profiles);
  const books = world.use(ledger);

  /** Each transfer can complete one payout. */
  const unclaimed = new Set<ChainTransfer>();
  world.use(base).onTransfer((transfer) => void unclaimed.add(transfer));

  function ledgerOf({ person, since }: Ambassador) {
    const { earned, paid, unpaid } = books.balanceOf(person);
    const rewards = books.rewardsOf(person);
    const ofKind = (kind: keyof typeof rewardTypes) =>
      rewards.filter(({ type }) => type === rewardTypes[kind]);
    const earnedBy = (kind: keyof typeof rewardTypes) =>
      String(sumOf(ofKind(kind), ({ cents }) => cents));
    return {
      ambassadorUserId: person.id,
      username: person.username,
      email: person.email,
      wallets: (["solana", "base"] as const).map((chain) => ({
        chain: network[chain].backendName,
        walletType: "EOA",
        address: addressOn(chain, person),
      })),
      totalEarnedUsdCents: String(earned),
      totalPaidUsdCents: String(paid),
      totalUnpaidUsdCents: String(unpaid),
      totalCardActivationCount: ofKind("cardActivation").length,
      totalCardActivationEarnedUsdCents: earnedBy("cardActivation"),
      totalFirstSpendCount: ofKind("firstSpend").length,
      totalFirstSpendEarnedUsdCents: earnedBy("firstSpend"),
      totalFeeCollectionEarnedUsdCents: earnedBy("feeCollection"),
      totalExclusiveDaverizuzWinShareEarnedUsdCents: earnedBy("exclusiveDaverizuzWinShare"),
      totalUplineEarnedUsdCents: earnedBy("upline"),
      totalDownlineCardActivationMilestoneEarnedUsdCents: earnedBy("milestone"),
      createdAt: iso(since),
    };
  }

  function find(call: Call) {
    signedInAdmin(world, call);
    const payout = books.payouts().find(({ id }) => id === call.params["id"]);
    if (!payout) throw new Refusal(404, "Reward payout not found");
    return payout;
  }

  async function complete(payout: Payout, { txHash, chainType, tokenAddress }: any = {}) {
    if (chainType !== network.base.backendName) throw new Refusal(400, "Unsupported chainType");
    if (!isSame(tokenOf(network.base, "USDC").address, tokenAddress)) {
      throw new Refusal(400, "Payouts are made in USDC");
    }
    await (await world.use(base).open()).syncTransfers();
    if (payout.completedAt !== undefined) {
      if (payout.transfer?.txHash === txHash) return;
      throw new Refusal(409, "The payout is already completed");
    }
    const transfer = [...unclaimed].find(
      ({ transactionHash, token, to, amount }) =>
        isSame(transactionHash, txHash) &&
        isSame(token, tokenAddress) &&
        isSame(to, addressOn("base", payout.ambassador)) &&
        amount === BigInt(payout.cents) * UNITS_PER_CENT,
    );
    if (!transfer) throw new Refusal(400, "The transaction does not pay this payout");
    unclaimed.delete(transfer);
    payout.completedAt = world.clock.now();
    payout.transfer = { txHash, chainType, tokenAddress };
  }

  return {
    routes: {
      "GET /backend/v1/admin/ambassador/reward-ledgers": (call: Call) => {
        signedInAdmin(world, call);
        const direction = call.query.get("sortOrder") === "asc" ? 1 : -1;
        const sorted = creators
          .all()
          .map((creator) => ({ creator, unpaid: books.balanceOf(creator.person).unpaid }))
          .sort((a, b) => direction * (a.unpaid - b.unpaid));
        const page = numberedPage(sorted, call.query);
        return ok({ ...page, items: page.items.map(({ creator }) => ledgerOf(creator)) });
      },

      "GET /backend/v1/admin/ambassador/reward-payouts": (call: Call) => {
        signedInAdmin(world, call);
        const newestFirst = [...books.payouts()].sort((a, b) => b.createdAt - a.createdAt);
        return ok(numberedPage(newestFirst.map(payoutRecordOf), call.query));
      },

      "POST /backend/v1/admin/ambassador/reward-payouts": (call: Call) => {
        signedInAdmin(world, call);
        const { ambassadorUserId, requestedUsdCents } = call.body ?? {};
        const ambassador = creators.all().find((one) => one.person.id === ambassadorUserId)?.person;
        if (!ambassador) throw new Refusal(404, "Ambassador profile not found");
        if (typeof requestedUsdCents !== "string" || !/^[1-9]\d*$/.test(requestedUsdCents)) {
          throw new Refusal(400, "requestedUsdCents must be a positive number of cents, as text");
        }
        const cents = Number(requestedUsdCents);
        const payout = { id: randomUUID(), ambassador, cents, createdAt: world.clock.now() };
        books.payouts().push(payout);
        return ok(payoutRecordOf(payout));
      },

      "GET /backend/v1/admin/ambassador/reward-payouts/:id": (call: Call) =>
        ok(payoutRecordOf(find(call))),

      "POST /backend/v1/admin/ambassador/reward-payouts/:id/complete": async (call: Call) => {
        const payout = find(call);
        await complete(payout, call.body);
        return ok(payoutRecordOf(payout));
      },

      // A payout never fails here: it stays open until it is completed, so nothing needs resetting.
      "POST /backend/v1/admin/ambassador/reward-payouts/:id/retry": (call: Call) => {
        const payout = find(call);
        if (payout.completedAt === undefined) return ok(payoutRecordOf(payout));
        throw new Refusal(409, "The payout is already completed");
      },
    },
  };
};

export default service;
