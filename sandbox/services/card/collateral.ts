import { randomBytes } from "node:crypto";
import type { Abi, Address, Hex } from "viem";
import { networks, tokenOf } from "../../chains/networks";
import { minute } from "../../clock";
import { sandboxAddress, walletOf } from "../../keys";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import addresses from "../addresses";
import base from "../base";
import { signedIn } from "../session";
import cards from "./cards";
import { seededCollateral, unitsOf } from "./history";
import ledger from "./ledger";

const STARTING_TEST_DOLLARS = 100_000_000n;

export const depositAddressOf = ({ id }: Person) => sandboxAddress("base", `card collateral ${id}`);
const coordinatorAddress = () => sandboxAddress("base", "card coordinator");
const executor = () => walletOf("card executor").ethereum;

const isSame = (a: string | null, b: string) => a?.toLowerCase() === b.toLowerCase();

/** The cards' collateral on Base: top-ups and withdrawals are booked as the chain shows them. */
const service = (world: World) => {
  const network = networks[world.network].base;
  const symbol = process.env.EXPO_PUBLIC_APP_ENV === "production" ? "USDC" : "rUSD";
  const token = tokenOf(network, symbol).address;
  const chain = world.use(base);
  /** How often a signature is "pending" before it is ready, and the seconds to wait in between. */
  const settings = { pendingAnswers: 1, retryAfter: 1 };
  const askedSoFar = new Map<string, number>();
  const installed = new Map<string, Promise<void>>();

  const [ann, bo] = world.people as [Person, Person];
  chain.prepare(async ({ mint }) => {
    await mint(depositAddressOf(ann), symbol, seededCollateral);
    for (const { id } of [ann, bo]) {
      await mint(walletOf(id).ethereum.address, "rUSD", STARTING_TEST_DOLLARS);
    }
  });

  // Outside production the collateral is a test token, which a new holder can't buy anywhere.
  world.events.on("cardActivated", ({ person }) => {
    if (symbol !== "rUSD" || person === ann || person === bo) return;
    const { address } = walletOf(person.id).ethereum;
    chain.prepare(({ mint }) => mint(address, symbol, STARTING_TEST_DOLLARS));
  });

  chain.onTransfer(({ from, to, amount, transactionHash, ...transfer }) => {
    if (!isSame(transfer.token, token)) return;
    for (const person of world.people) {
      const address = depositAddressOf(person);
      const isDeposit = isSame(to, address);
      if (!isDeposit && !isSame(from, address)) continue;
      const units = isDeposit ? amount : -amount;
      world.use(ledger).book(person, { type: "collateral", units, transactionHash });
      if (isDeposit) world.events.emit("cardToppedUp", { person, usdc: amount });
    }
  });

  /** Tokens need no contract to arrive at an address, so the contracts wait for the first withdrawal. */
  function install(file: string, address: string, args: unknown[]) {
    if (!installed.has(address)) {
      installed.set(
        address,
        chain.open().then((opened) => opened.install(require(file), address, args)),
      );
    }
    return installed.get(address);
  }

  async function sign(person: Person, units: bigint, recipient: string) {
    const proxy = depositAddressOf(person);
    const coordinator = coordinatorAddress();
    await install("./Coordinator.json", coordinator, [executor().address]);
    await install("./Collateral.json", proxy, [walletOf(person.id).ethereum.address, coordinator]);

    const expiry = Math.floor((world.clock.now() + 5 * minute) / 1000);
    const salt = randomBytes(32);
    const digest = await (
      await chain.open()
    ).client.readContract({
      address: coordinator as Address,
      abi: require("./Coordinator.json").abi as Abi,
      functionName: "digestOf",
      args: [proxy, token, units, recipient, expiry, `0x${salt.toString("hex")}`],
    });
    const signature = await executor().sign(digest as Hex);
    return {
      status: "ready",
      expiresAt: new Date(expiry * 1000).toISOString(),
      signature: { data: signature },
      parameters: [proxy, token, String(units), recipient, expiry, [...salt], signature],
    };
  }

  return {
    settings,
    routes: {
      "GET /backend/vevozavo/collateral/contracts": (call: Call) => {
        const person = signedIn(world, call);
        if (!world.use(cards).cardOf(person)) return ok([]);
        const depositAddress = depositAddressOf(person);
        world.use(addresses).register(depositAddress, { type: "VEVOZAVO" });
        return ok([
          {
            chainId: network.chainId,
            depositAddress,
            controllerAddress: coordinatorAddress(),
            tokens: [{ address: token }],
          },
        ]);
      },

      "GET /backend/vevozavo/collateral/withdrawal-signature": async (call: Call) => {
        const person = signedIn(world, call);
        const asked = Object.fromEntries(call.query);
        const { amount = "", adminAddress = "", recipientAddress = "" } = asked;
        if (Number(asked.chainId) !== network.chainId) throw new Refusal(400, "Unsupported chain");
        if (!isSame(token, asked.token ?? "")) throw new Refusal(400, "Unsupported token");
        if (!/^[1-9]\d*$/.test(amount)) throw new Refusal(400, "amount must be whole cents");
        if (!/^0x[0-9a-f]{40}$/i.test(recipientAddress)) throw new Refusal(400, "Bad recipient");
        if (!isSame(adminAddress, walletOf(person.id).ethereum.address)) {
          throw new Refusal(403, "This address is not an admin of the collateral");
        }
        if (Number(amount) > world.use(ledger).spendingPowerOf(person)) {
          throw new Refusal(400, "The amount exceeds the available collateral");
        }

        const count = (askedSoFar.get(person.id) ?? 0) + 1;
        if (count <= settings.pendingAnswers) {
          askedSoFar.set(person.id, count);
          return ok({ status: "pending", retryAfter: settings.retryAfter });
        }
        askedSoFar.delete(person.id);
        return ok(await sign(person, unitsOf(Number(amount)), recipientAddress));
      },
    },
  };
};

export default service;
