/** @app-env preview */
import base from "../../../../sandbox/services/base";
import captcha from "../../../../sandbox/services/captcha";
import cards from "../../../../sandbox/services/card/cards";
import { seeded } from "../../../../sandbox/services/fridaydraw/seed";
import orders from "../../../../sandbox/services/ramp/orders";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { swapOnBase } from "@/features/swap/testing/swapOrders";
import { fridayDrawService as service } from "../service";

const sandbox = useSandbox();
const ann = () => sandbox.world.people[0]!;

beforeAll(async () => {
  await sandbox.world.use(base).open();
  for (const name of ["ann", "bo"] as const) {
    await signIn(sandbox, name);
    await service.join(seeded.open, sandbox.world.use(captcha).issue());
  }
});

const payByCard = (cents: number) => sandbox.world.use(cards).purchase(ann(), cents);

const buyBitcoin = (cents: number) =>
  swapOnBase(sandbox, ["USDC", "cbBTC"], BigInt(cents) * 10_000n);

async function addMoney(cents: number) {
  const { place, finish } = sandbox.world.use(orders);
  await finish(place(ann(), { type: "BUY", amount: (cents / 100).toFixed(2) }), "completed");
}

test.each([
  ["verifyVevozavoSpend", payByCard, 1000, 30],
  ["verifySwap", buyBitcoin, 1000, 30],
  ["verifyOnramper", addMoney, 5000, 40],
] as const)(
  "%s pays once for exactly the minimum, fees included",
  async (name, buy, cents, entries) => {
    await signIn(sandbox, "ann");
    async function verifyAfter(amount: number) {
      await buy(amount);
      await sandbox.world.settled();
      return service[name](seeded.open);
    }
    expect(await verifyAfter(cents - 1)).toMatchObject({ verified: false });
    expect(await verifyAfter(cents)).toMatchObject({ verified: true, awardedEntries: entries });
    expect(await service[name](seeded.open)).toMatchObject({ verified: true, awardedEntries: 0 });
  },
);

test.each(["verifyVevozavoCardActivate", "verifyGrowth"] as const)(
  "%s passes for Ann, who has a card and savings, but not for Bo",
  async (name) => {
    await signIn(sandbox, "ann");
    expect(await service[name](seeded.open)).toMatchObject({ verified: true });
    await signIn(sandbox, "bo");
    expect(await service[name](seeded.open)).toMatchObject({ verified: false });
  },
);
