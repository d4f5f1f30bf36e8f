import { signerToEcdsaValidator } from "@zerodev/ecdsa-validator";
import {
  createKernelAccount,
  createKernelAccountClient,
  createZeroDevPaymasterClient,
} from "@zerodev/sdk";
import { getEntryPoint, KERNEL_V3_3 } from "@zerodev/sdk/constants";
import { createPublicClient, encodeFunctionData, erc20Abi, hexToBigInt, http } from "viem";
import { generatePrivateKey, privateKeyToAccount } from "viem/accounts";
import { baseSepolia } from "viem/chains";
import { networks } from "../chains/networks";
import type { ChainTransfer } from "../chains/transfers";
import { startSandbox, type Sandbox } from "../server";
import base from "./base";
import paymaster from "./paymaster";
import session from "./session";

const usdc = networks.test.base.tokens[0]!.address as `0x${string}`;
const proxy = "/backend/v1/transaction/paymaster-rpc-proxy";

interface GasPriceRequest {
  Method: "zd_getUserOperationGasPrice";
  Parameters: [];
  ReturnType: { standard: Record<"maxFeePerGas" | "maxPriorityFeePerGas", `0x${string}`> };
}

let sandbox: Sandbox;
let authorization: string;
beforeAll(async () => {
  sandbox = await startSandbox();
  const { accessToken } = sandbox.world.use(session).signIn(sandbox.world.people[0]!);
  authorization = `Bearer ${accessToken}`;
  await chain().open();
});
afterAll(() => sandbox.close());

const chain = () => sandbox.world.use(base);
const stranger = () => privateKeyToAccount(generatePrivateKey()).address;

/** The smart-account client as the app sets it up, for an address that the chain has never seen. */
async function newAccount(signer = privateKeyToAccount(generatePrivateKey())) {
  const options = { entryPoint: getEntryPoint("0.7"), kernelVersion: KERNEL_V3_3 } as const;
  const publicClient = createPublicClient({
    chain: baseSepolia,
    transport: http(`${sandbox.url}/evm/base-sepolia/key`),
  });
  const transport = http(`${sandbox.url}${proxy}?chainType=BASE_SEPOLIA`, {
    fetchOptions: { headers: { authorization } },
  });
  const client = createKernelAccountClient({
    account: await createKernelAccount(publicClient, {
      ...options,
      eip7702Account: signer,
      plugins: { sudo: await signerToEcdsaValidator(publicClient, { ...options, signer }) },
    }),
    chain: baseSepolia,
    client: publicClient,
    bundlerTransport: transport,
    paymaster: createZeroDevPaymasterClient({ chain: baseSepolia, transport }),
    pollingInterval: 50,
    userOperation: {
      estimateFeesPerGas: async ({ bundlerClient }) => {
        const { standard } = await bundlerClient.request<GasPriceRequest>({
          method: "zd_getUserOperationGasPrice",
          params: [],
        });
        return {
          maxFeePerGas: hexToBigInt(standard.maxFeePerGas),
          maxPriorityFeePerGas: hexToBigInt(standard.maxPriorityFeePerGas),
        };
      },
    },
  });
  const transfer = (to: `0x${string}`, amount: bigint) =>
    client.sendUserOperation({
      calls: [
        {
          to: usdc,
          data: encodeFunctionData({ abi: erc20Abi, functionName: "transfer", args: [to, amount] }),
        },
      ],
    });
  const end = (hash: `0x${string}`) => client.waitForUserOperationReceipt({ hash, timeout: 2000 });
  return { signer, client, publicClient, transfer, end };
}

test("a new account without ETH sends 12.5 USDC, and the transfer is reported", async () => {
  const { signer, client, publicClient, transfer, end } = await newAccount();
  const friend = stranger();
  await chain().fund(signer.address, "USDC", "20");
  const announced: ChainTransfer[] = [];
  chain().onTransfer((event) => announced.push(event));

  const { success, receipt } = await end(await transfer(friend, 12_500_000n));

  expect(success).toBe(true);
  expect(await chain().balanceOf(friend, "USDC")).toBe(12_500_000n);
  expect(await chain().balanceOf(signer.address, "USDC")).toBe(7_500_000n);
  expect(await publicClient.getBalance(signer)).toBe(0n);
  expect(announced).toEqual([
    expect.objectContaining({
      networkId: "base-sepolia",
      transactionHash: receipt.transactionHash,
      from: signer.address.toLowerCase(),
      to: friend.toLowerCase(),
      token: usdc.toLowerCase(),
      amount: 12_500_000n,
    }),
  ]);
  expect(client.account.address).toBe(signer.address);
});

test("a call that would revert is refused before it is sent, or mined as a failure", async () => {
  const { transfer, end } = await newAccount();
  await expect(transfer(stranger(), 1n)).rejects.toThrow(
    Buffer.from("transfer amount exceeds balance").toString("hex"),
  );

  const { options } = sandbox.world.use(paymaster);
  options.strict = false;
  try {
    expect(await end(await transfer(stranger(), 1n))).toMatchObject({
      success: false,
      reason: expect.stringMatching(/^0x08c379a0/),
      receipt: { status: "success" },
    });
  } finally {
    options.strict = true;
  }
});

test("an operation whose reply is lost is still executed", async () => {
  const { signer, transfer } = await newAccount();
  const friend = stranger();
  await chain().fund(signer.address, "USDC", "1");
  sandbox.fault({ path: proxy, rpcMethod: "eth_sendUserOperation", drop: "reply" });
  await expect(transfer(friend, 1_000_000n)).rejects.toThrow();
  expect(await chain().balanceOf(friend, "USDC")).toBe(1_000_000n);
});

test("an operation that is mined late has no receipt until then", async () => {
  const { signer, client, transfer, end } = await newAccount();
  await chain().fund(signer.address, "USDC", "1");
  const { client: engine } = await chain().open();
  await engine.setAutomine(false);
  try {
    const hash = await transfer(stranger(), 1n);
    await expect(client.getUserOperationReceipt({ hash })).rejects.toThrow("could not be found");
    await engine.mine({ blocks: 1 });
    expect((await end(hash)).success).toBe(true);
  } finally {
    await engine.setAutomine(true);
  }
});

test("concurrent operations all land, unless two of them share a nonce", async () => {
  const [one, other] = [await newAccount(), await newAccount()];
  const friend = stranger();
  await chain().fund(one.signer.address, "USDC", "1");
  await chain().fund(other.signer.address, "USDC", "1");
  const senders = [one, other, one, other];
  const ends = await Promise.all(
    senders.map(async ({ transfer, end }) => end(await transfer(friend, 100n))),
  );
  expect(ends.map(({ success }) => success)).toEqual([true, true, true, true]);
  expect(await chain().balanceOf(friend, "USDC")).toBe(400n);

  const screens = [await newAccount(one.signer), await newAccount(one.signer)];
  const sent = await Promise.allSettled(screens.map(({ transfer }) => transfer(friend, 100n)));
  const refused = sent.filter((result) => result.status === "rejected");
  expect(refused.map(({ reason }) => String(reason))).toEqual([
    expect.stringContaining("AA25 invalid account nonce"),
  ]);
});

test("only signed-in people are sponsored, on the chain of their environment", async () => {
  const ask = (chainType: string, headers = {}) =>
    fetch(`${sandbox.url}${proxy}?chainType=${chainType}`, { method: "POST", headers });
  expect((await ask("BASE_SEPOLIA")).status).toBe(401);
  expect((await ask("BASE_MAINNET", { authorization })).status).toBe(400);
});
