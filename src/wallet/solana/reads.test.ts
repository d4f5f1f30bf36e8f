import { Keypair, PublicKey, SystemProgram } from "@solana/web3.js";
import { networks, tokenOf } from "../../../sandbox/chains/networks";
import { walletOf } from "../../../sandbox/keys";
import solana from "../../../sandbox/services/solana";
import { useSandbox } from "@/core/testing/sandbox";
import {
  isSolanaAddressFormat,
  isValidSolanaAddress,
  lamportsToSol,
  solToLamports,
} from "./address";
import { toBase58 } from "./base58";
import { getSolanaConnection } from "./connection";
import {
  getAtaAddress,
  getSolBalance,
  getSplTokenBalance,
  hasAta,
  isWallet,
  readSplTokenBalance,
} from "./reads";

const sandbox = useSandbox();
beforeAll(() => sandbox.world.use(solana).open(), 30_000);

const [usdc, stock] = ["USDC", "NVDAX"].map(
  (symbol) => tokenOf(networks.test.solana, symbol).address,
) as [string, string];
const ann = () => walletOf(sandbox.world.people[0]!.id).solana.address;
const stranger = () => Keypair.generate().publicKey.toBase58();

test("reads balances of both token programs", async () => {
  const read = (mint: string, owner: string) => readSplTokenBalance(mint, owner, "solana-devnet");
  expect(await read(usdc, ann())).toEqual({
    mintAddress: usdc,
    balance: 100_000_000n,
    decimals: 6,
  });
  expect(await read(stock, ann())).toMatchObject({ balance: 50_000_000n, decimals: 8 });
  // An owner without a token account has a zero balance.
  expect(await read(usdc, stranger())).toMatchObject({ balance: 0n, decimals: 6 });
});

test("a failed read is neither an empty nor a missing account", async () => {
  const [owner, other] = [ann(), stranger()];
  expect([
    await hasAta(usdc, owner, "solana-devnet"),
    await hasAta(usdc, other, "solana-devnet"),
  ]).toEqual([true, false]);
  sandbox.fault({ path: "/solana", rpcMethod: "getAccountInfo", status: 502, times: 3 });
  await expect(hasAta(usdc, owner, "solana-devnet")).rejects.toThrow("502");
  await expect(readSplTokenBalance(usdc, owner, "solana-devnet")).rejects.toThrow("502");
  expect(await getSplTokenBalance(usdc, owner, "solana-devnet")).toMatchObject({ balance: 0n });
});

test("a node over its limit is asked once for a balance, because screens read it again", async () => {
  sandbox.fault({ path: "/solana", status: 429, times: Infinity });
  sandbox.requests.length = 0;
  await expect(readSplTokenBalance(usdc, ann(), "solana-devnet")).rejects.toThrow("429");
  expect(sandbox.requests).toHaveLength(1);
  sandbox.clearFaults();
});

test.each([
  ["a wallet", ann, true],
  ["a wallet that has never been used", stranger, true],
  ["a token's mint", () => usdc, false],
  ["a token account", () => getAtaAddress(usdc, ann(), "solana-devnet"), false],
  ["a program", () => SystemProgram.programId.toBase58(), false],
])("whether somebody can spend what is sent to %s", async (_, address, canSpend) => {
  expect(await isWallet(await address(), "solana-devnet")).toBe(canSpend);
});

test("a chain of another environment", async () => {
  await expect(getSolanaConnection()).rejects.toThrow("Invalid Solana chain: solana");
  await expect(getSplTokenBalance(usdc, ann())).rejects.toThrow("Invalid Solana chain: solana");
  expect(await getSolBalance(ann())).toBe(0n);
});

test("address validation agrees with @solana/web3.js", () => {
  const library = (text: string) => {
    try {
      return new PublicKey(text).toBase58() === text;
    } catch {
      return false;
    }
  };
  const system = PublicKey.default.toBase58();
  const texts = [
    ann(),
    stranger(),
    usdc,
    system,
    `1${system}`,
    system.slice(1),
    "z".repeat(44),
    ann().slice(1),
  ];
  expect(texts.map(isValidSolanaAddress)).toEqual(texts.map(library));
  expect(
    ["", "0x1234567890123456789012345678901234567890", `${ann().slice(0, -1)}0`].map(
      isSolanaAddressFormat,
    ),
  ).toEqual([false, false, false]);
  for (const key of [PublicKey.default, Keypair.generate().publicKey]) {
    expect(toBase58(key.toBytes())).toBe(key.toBase58());
  }
});

test("lamports and SOL", () => {
  expect(lamportsToSol(1_500_000_000n)).toBe("1.500000000");
  expect(solToLamports("0.0000000019")).toBe(1n);
});
