import { entryPoint07Address } from "viem/account-abstraction";
import { networks } from "../../sandbox/chains/networks";
import { walletOf } from "../../sandbox/keys";
import base from "../../sandbox/services/base";
import solana from "../../sandbox/services/solana";
import { useSandbox } from "@/core/testing/sandbox";
import { getChainConfig, isSolanaChain } from "./chains";
import { findPayeeFault, refuseUsedUp } from "./payees";

const sandbox = useSandbox();
beforeAll(() => Promise.all([sandbox.world.use(base).open(), sandbox.world.use(solana).open()]));

const friend = walletOf("a friend");
const order = walletOf("an order");
refuseUsedUp(async (address) => address === order.solana.address);

const feePayer = () => {
  const chain = getChainConfig("solana-devnet")!;
  return isSolanaChain(chain) ? chain.feePayer.publicKey : "";
};

test.each([
  ["a friend on Base", "base-sepolia", () => friend.ethereum.address, null],
  ["a friend on Solana", "solana-devnet", () => friend.solana.address, null],
  ["a token", "base-sepolia", () => networks.test.base.tokens[0]!.address, "noWallet"],
  [
    "the contract that every payment on Base goes through",
    "base-sepolia",
    () => entryPoint07Address.toLowerCase(),
    "noWallet",
  ],
  ["the account that pays for transactions on Solana", "solana-devnet", feePayer, "noWallet"],
  ["an old order", "solana-devnet", () => order.solana.address, "usedUp"],
] as const)("%s", async (_, chainId, address, fault) => {
  expect(await findPayeeFault(address(), chainId)).toBe(fault);
});

test("nobody is called payable while that can't be found out", async () => {
  sandbox.fault({ path: "/*", status: 502, times: Infinity });
  await expect(findPayeeFault(friend.ethereum.address, "base-sepolia")).rejects.toThrow();
  await expect(findPayeeFault(friend.solana.address, "solana-devnet")).rejects.toThrow();
  sandbox.clearFaults();
});
