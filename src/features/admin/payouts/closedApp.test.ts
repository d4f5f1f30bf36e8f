import { networks, tokenOf } from "../../../../sandbox/chains/networks";
import base from "../../../../sandbox/services/base";
import paymaster from "../../../../sandbox/services/paymaster";
import { addressOn } from "../../../../sandbox/services/vaults";
import { signedInUserId } from "@/core/session/tokenManager";
import { useSandbox } from "@/core/testing/sandbox";
import type * as FollowerModule from "@/wallet/payments/follower";
import { afterRestart, useFaultyNetwork } from "@/wallet/testing/faultSweep";
import type * as PayModule from "@/wallet/testing/pay";
import type * as ServiceModule from "../creators/service";
import { appointCreator } from "../testing/appointCreator";
import type * as LedgersModule from "./ledgers";
import type * as ReportModule from "./reportPayouts";
import type * as ReviewModule from "./reviewPayouts";
import type * as RunPayoutModule from "./runPayout";

const sandbox = useSandbox();
beforeAll(() => sandbox.world.use(base).open(), 60_000);
const network = useFaultyNetwork();

async function startApp(administrator = "mei") {
  const app = afterRestart(() => ({
    ...jest.requireActual<typeof PayModule>("@/wallet/testing/pay"),
    ...jest.requireActual<typeof FollowerModule>("@/wallet/payments/follower"),
    ...jest.requireActual<typeof ServiceModule>("../creators/service"),
    ...jest.requireActual<typeof LedgersModule>("./ledgers"),
    ...jest.requireActual<typeof ReportModule>("./reportPayouts"),
    ...jest.requireActual<typeof ReviewModule>("./reviewPayouts"),
    ...jest.requireActual<typeof RunPayoutModule>("./runPayout"),
  }));
  const pay = (await network.run(app.payAs(sandbox, administrator, "base-sepolia")))!;
  const confirmPayout: ReportModule.ConfirmPayout = ({ payoutId, payload }) =>
    app.confirmRewardPayout(payoutId, payload);
  return {
    /** What the app does on its own, until the returned function is called. */
    follow() {
      const stops = [
        app.followOpenPayments(signedInUserId(), () => {}),
        app.reportLandedPayouts(signedInUserId(), confirmPayout),
      ];
      return () => stops.forEach((stop) => stop());
    },
    async payCreator(id: string) {
      const lines = await app.reviewPayouts([await app.readLedger(id)], confirmPayout);
      return app.runPayout({
        lines,
        token: tokenOf(networks.test.base, "USDC"),
        pay,
        createPayout: app.createRewardPayout,
        confirmPayout,
        onStep: () => {},
      });
    },
  };
}

let payoutCount = 0;

async function newCreator() {
  const { world } = sandbox;
  const { person, books, earn } = appointCreator(world);
  // All creators of this file are paid at one address.
  const balance = () => network.run(world.use(base).balanceOf(addressOn("base", person), "USDC"));
  const before = (await balance())!;
  return {
    id: person.id,
    earn,
    unpaid: () => books.balanceOf(person).unpaid,
    received: async () => (await balance())! - before,
    payElsewhere: (cents: number) =>
      books
        .payouts()
        .push({ id: `${++payoutCount}`, ambassador: person, cents, createdAt: 0, completedAt: 0 }),
  };
}

describe.each(["eth_getUserOperationReceipt #1", "POST complete #1"])(
  "after the app was closed at %s",
  (request) => {
    async function payAndClose(id: string) {
      const app = await startApp();
      network.plan({ request, fault: "app closed" });
      await network.run(app.payCreator(id));
      expect(network.wasAppClosed()).toBe(true);
      network.plan();
      // In the evening, the bundler no longer finds the receipt.
      sandbox.world.use(paymaster).options.remembers = 0n;
      const { client } = (await network.run(sandbox.world.use(base).open()))!;
      await network.run(client.mine({ blocks: 1 }));
    }

    test("the next start reports the payout, so that a colleague doesn't pay it again", async () => {
      const creator = await newCreator();
      await payAndClose(creator.id);
      const stop = (await startApp()).follow();
      await network.wait(10_000);
      stop();
      expect(creator.unpaid()).toBe(0);
      expect(await creator.received()).toBe(12_340_000n);
    });

    test("next month's payout pays exactly what is owed, once", async () => {
      const creator = await newCreator();
      await payAndClose(creator.id);
      creator.earn(500);
      const app = await startApp();
      expect(await network.run(app.payCreator(creator.id))).toEqual({ status: "done" });
      expect(await creator.received()).toBe(17_340_000n);
      expect(creator.unpaid()).toBe(0);
    });
  },
);

test.each([
  ["is sent again", "mei", {}, { received: 12_340_000n, unpaid: 0 }],
  [
    "isn't raised by what is owed since",
    "mei",
    { earned: 500 },
    { received: 12_340_000n, unpaid: 500 },
  ],
  [
    "stays where it is once a colleague has paid",
    "mei",
    { paid: 1234 },
    { received: 0n, unpaid: 0 },
  ],
  ["can't be sent by a colleague on this phone", "sam", {}, { received: 0n, unpaid: 1234 }],
])("a transfer that never arrived %s", async (_, administrator, meanwhile, expected) => {
  const { earned = 0, paid = 0 }: { earned?: number; paid?: number } = meanwhile;
  const creator = await newCreator();
  const lost = { path: "/*", rpcMethod: "eth_sendUserOperation", drop: "request" } as const;
  sandbox.fault({ ...lost, times: Infinity });
  const first = await startApp();
  expect(await network.run(first.payCreator(creator.id))).toMatchObject({ status: "unknown" });
  sandbox.clearFaults();

  creator.earn(earned);
  creator.payElsewhere(paid);
  const second = await startApp(administrator);
  await network.run(second.payCreator(creator.id));
  expect({ received: await creator.received(), unpaid: creator.unpaid() }).toEqual(expected);
});
