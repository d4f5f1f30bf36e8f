import { minute } from "../../../../sandbox/clock";
import base from "../../../../sandbox/services/base";
import collateral from "../../../../sandbox/services/card/collateral";
import { sleep } from "@/core/async";
import { createEvmAccount } from "@/core/keys/evmAccount";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { config } from "@/wallet/networkConfig";
import type { Pay } from "@/wallet/payments/pay";
import { payAs } from "@/wallet/testing/pay";
import { cardOperationService } from "../data/service";
import { mintMockUSD } from "./mint";
import { isWithdrawable, topUpStepOf } from "./rules";
import { collateralService, type WithdrawalParams } from "./service";
import { prepareWithdrawal } from "./withdrawal";

jest.mock("@/core/async", () => {
  const actual = jest.requireActual("@/core/async");
  // The waits between signature requests are recorded and skipped.
  return { ...actual, sleep: jest.fn((ms: number) => actual.sleep(ms === 5000 ? 0 : ms)) };
});

const sandbox = useSandbox();
const signaturePath = "/backend/vevozavo/collateral/withdrawal-signature";

const enough = { needsBridge: false, insufficientTotal: false };

test.each([
  ["", "100", enough, "wait"],
  [".", "100", enough, "wait"],
  ["0.00", "100", enough, "wait"],
  ["100", "100", enough, "continue"],
  ["100.000001", "100", enough, "insufficient"],
  ["5", undefined, enough, "wait"],
  ["90", "100", { ...enough, needsBridge: true }, "move"],
  ["100", "100", { needsBridge: true, insufficientTotal: true }, "insufficient"],
])("a top-up of %j out of %s with %j: %s", (amount, balance, bridge, step) => {
  expect(topUpStepOf(amount, balance, bridge, !bridge.needsBridge)).toBe(step);
});

test.each([
  ["100", 10_000, true],
  ["100.01", 10_000, false],
  ["0.29", 29, true],
  ["0", 10_000, false],
  [".", 10_000, false],
  ["1", undefined, false],
])("a withdrawal of %j under a limit of %s cents: %s", (amount, limit, isAllowed) => {
  expect(isWithdrawable(amount, limit)).toBe(isAllowed);
});

describe("a withdrawal", () => {
  let pay: Pay;
  let params: WithdrawalParams;
  beforeAll(async () => {
    const { evm } = await signIn(sandbox, "ann");
    pay = await payAs(sandbox, "ann", "base-sepolia");
    const token = config.creditCard.collateralToken.address;
    const chainId = config.chain.id;
    params = { chainId, token, amount: "1025", adminAddress: evm, recipientAddress: evm };
  });
  beforeEach(() => {
    sandbox.requests.length = 0;
    Object.assign(sandbox.world.use(collateral).settings, { pendingAnswers: 0, retryAfter: 5 });
  });

  const asked = () => sandbox.requests.filter(({ path }) => path === signaturePath).length;
  const held = () => sandbox.world.use(base).balanceOf(params.adminAddress, "rUSD");

  async function prepare(signed = params) {
    const [contract] = await collateralService.getCollateralContracts();
    const account = createEvmAccount(params.adminAddress);
    return prepareWithdrawal({
      params,
      ready: await collateralService.waitForWithdrawalSignature(signed),
      controllerAddress: contract!.controllerAddress,
      kernelAccount: account,
      signTypeData: (data) => account.signTypedData(data),
    });
  }

  test("waits for the backend's signature, and the contract accepts both signatures", async () => {
    sandbox.world.use(collateral).settings.pendingAnswers = 3;
    const [before, { creditLimit }] = [await held(), await cardOperationService.getUserBalances()];

    expect(await pay(await prepare())).toMatchObject({ status: "confirmed" });
    expect(asked()).toBe(4);
    expect(jest.mocked(sleep).mock.calls.filter(([ms]) => ms === 5000)).toHaveLength(3);
    expect(await held()).toBe(before + 10_250_000n);
    expect((await cardOperationService.getUserBalances()).creditLimit).toBe(creditLimit - 1025);
  });

  test("is not signed for another amount than the user asked for", async () => {
    await expect(prepare({ ...params, amount: "1026" })).rejects.toThrow("different amount");
  });

  test("is asked for again at once when the backend names no pause", async () => {
    Object.assign(sandbox.world.use(collateral).settings, { pendingAnswers: 1, retryAfter: null });
    jest.mocked(sleep).mockClear();
    await prepare();
    expect(jest.mocked(sleep)).toHaveBeenCalledWith(0);
  });

  test("gives up after ten pending answers", async () => {
    sandbox.world.use(collateral).settings.pendingAnswers = 99;
    await expect(prepare()).rejects.toThrow("Failed to get withdrawal signature after 10 attempts");
    expect(asked()).toBe(10);
  });

  test("fails when its nonce was used or its signature has expired", async () => {
    const used = await prepare();
    await pay(used);
    const before = await held();
    expect(await pay(used)).toMatchObject({ status: "failed" });

    const late = await prepare();
    sandbox.world.clock.advance(6 * minute);
    await sandbox.world.settled();
    expect(await pay(late)).toMatchObject({ status: "failed" });
    expect(await held()).toBe(before);
  });
});

test("the development mint gives 100 test dollars", async () => {
  const { evm } = await signIn(sandbox, "bo");
  const pay = await payAs(sandbox, "bo", "base-sepolia");
  const held = () => sandbox.world.use(base).balanceOf(evm, "rUSD");
  const before = await held();
  const summary = { payee: evm, token: config.creditCard.collateralToken.address, amount: 0n };
  const status = await mintMockUSD(
    async (calls) => (await pay({ flow: "mint", calls, summary, confirmedAt: Date.now() })).status,
  );
  expect(status).toBe("confirmed");
  expect(await held()).toBe(before + 100_000_000n);
});
