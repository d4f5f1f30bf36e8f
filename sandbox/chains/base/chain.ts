import { setTimeout as sleep } from "node:timers/promises";
import {
  concat,
  createTestClient,
  defineChain,
  encodeDeployData,
  encodeFunctionData,
  erc20Abi,
  http,
  parseAbi,
  parseEther,
  publicActions,
  TransactionReceiptNotFoundError,
  walletActions,
  zeroAddress,
  type Abi,
  type Address,
  type Hex,
  type SignedAuthorization,
} from "viem";
import { entryPoint07Abi, entryPoint07Address } from "viem/account-abstraction";
import { sandboxAddress } from "../../keys";
import { toUnits, tokenOf, type EvmChain, type Token } from "../networks";
import type { ChainTransfer } from "../transfers";
import { startAnvil } from "./anvil";
import accountContract from "./contracts/Account.json";
import paymasterContract from "./contracts/Paymaster.json";
import tokenContract from "./contracts/Token.json";

/** The account contract (Kernel 0.3.3) to which the app delegates a user's address. */
export const accountImplementation = "0xd6CEDDe84be40893d153Be9d467CD6aD37875b28";
export const paymaster = "0x5a4d0b0c00000000000000000000000000000001";

/** Anvil comes with this CREATE2 deployer. The salt gives the ERC-4337 entry point its usual address. */
const deployer = "0x4e59b44847b379578588920ca78fbf26c0b4956c";
const entryPointSalt = "0x90d8084deab30c2a37c45e8d47f49f2f7965183cb6990a98943ef94940681de3";

const pollMs = 5;
const maxPolls = 10_000;

const mintAbi = parseAbi(["function mint(address to, uint256 amount)"]);

const holder = (address: Address) => (address === zeroAddress ? null : address.toLowerCase());

/** A file written by `npm run contracts`. */
export interface CompiledContract {
  abi: unknown;
  bytecode: string;
}

interface Transaction {
  to: Address;
  data?: Hex;
  value?: bigint;
  gas?: bigint;
  authorizationList?: SignedAuthorization[];
}

export type BaseChain = Awaited<ReturnType<typeof openBase>>;

/** An Anvil node with the contracts that the app uses on Base. */
export async function openBase(
  network: EvmChain,
  now: () => number,
  onTransfer: (transfer: ChainTransfer) => void,
) {
  const anvil = await startAnvil(network.chainId, now());
  const client = createTestClient({
    mode: "anvil",
    chain: defineChain({
      id: network.chainId,
      name: network.networkId,
      nativeCurrency: { name: "Ether", symbol: "ETH", decimals: 18 },
      rpcUrls: { default: { http: [anvil.url] } },
    }),
    // Compiling a screen can stop a test's process for seconds, in which it would miss the answer.
    transport: http(anvil.url, { retryCount: 0, timeout: 0 }),
    cacheTime: 0,
  })
    .extend(publicActions)
    .extend(walletActions);

  /** One of Anvil's unlocked accounts. It pays for whatever the sandbox itself sends. */
  const [treasury] = (await client.getAddresses()) as [Address];
  let queue: Promise<unknown> = Promise.resolve();

  /** Runs writes one at a time: Anvil would give two concurrent transactions the same nonce. */
  function enqueue<Result>(write: () => Promise<Result>): Promise<Result> {
    const result = queue.then(write);
    queue = result.catch(() => {});
    return result;
  }

  /** Sends from the treasury without waiting for the receipt. */
  const send = (transaction: Transaction) =>
    enqueue(() => client.sendTransaction({ ...transaction, account: treasury }));

  /** Polls with Node's own timer: viem would use the global one, which stands still in a test that fakes it. */
  async function confirm(hash: Hex) {
    for (let polls = 0; polls < maxPolls; polls++) {
      const receipt = await client.getTransactionReceipt({ hash }).catch((error: unknown) => {
        if (!(error instanceof TransactionReceiptNotFoundError)) throw error;
      });
      if (receipt?.status === "success") return hash;
      if (receipt) throw new Error(`The transaction ${hash} was reverted`);
      await sleep(pollMs);
    }
    throw new Error(`The transaction ${hash} was not mined`);
  }

  /** Sends from the treasury and waits for success. */
  const run = async (transaction: Transaction) => confirm(await send(transaction));

  /** Sends from any address, without its key, and waits for success. */
  const runAs = (from: string, transaction: Transaction) =>
    enqueue(async () => {
      const address = from as Address;
      const balance = await client.getBalance({ address });
      await client.setBalance({ address, value: parseEther("1") });
      await client.impersonateAccount({ address });
      try {
        return await confirm(await client.sendTransaction({ ...transaction, account: address }));
      } finally {
        await client.stopImpersonatingAccount({ address });
        await client.setBalance({ address, value: balance });
      }
    });

  /**
   * Deploys a contract at a chosen address. The creation code is run as that address's code, so the
   * constructor writes the right storage, and what it returns becomes the contract's code.
   */
  async function install(contract: CompiledContract, at: string, args: unknown[] = []) {
    const address = at as Address;
    const { abi, bytecode } = contract as { abi: Abi; bytecode: Hex };
    await client.setCode({ address, bytecode: encodeDeployData({ abi, bytecode, args }) });
    const { data: runtimeCode } = await client.call({ account: treasury, to: address });
    await run({ to: address, gas: 15_000_000n });
    await client.setCode({ address, bytecode: runtimeCode! });
  }

  const tokenCall = (symbol: string, data: Hex) => ({
    to: tokenOf(network, symbol).address as Address,
    data,
  });

  const transferCall = (to: string, symbol: string, units: bigint) =>
    tokenCall(
      symbol,
      encodeFunctionData({ abi: erc20Abi, functionName: "transfer", args: [to as Address, units] }),
    );

  async function reported(transaction: Promise<Hex>) {
    const hash = await transaction;
    await syncTransfers();
    return hash;
  }

  /** Sends whole tokens from the treasury. */
  const fund = async (to: string, symbol: string, amount: string) =>
    reported(run(transferCall(to, symbol, toUnits(amount, tokenOf(network, symbol).decimals))));

  /** Sends base units from one of the sandbox's named accounts. */
  const payFrom = async (account: string, to: string, symbol: string, units: bigint) =>
    reported(runAs(sandboxAddress("base", account), transferCall(to, symbol, units)));

  /** Creates base units of a token. */
  const mint = async (to: string, symbol: string, units: bigint) =>
    reported(
      run(tokenCall(symbol, encodeFunctionData({ abi: mintAbi, args: [to as Address, units] }))),
    );

  /** Brings the chain to the world's time, and mines a block so that calls see that time too. */
  const syncTime = () =>
    enqueue(async () => {
      const request = { method: "evm_setTime", params: [Math.floor(now() / 1000)] };
      await client.request(request as never);
      await client.mine({ blocks: 1 });
    });

  const balanceOf = (owner: string, symbol: string): Promise<bigint> =>
    client.readContract({
      address: tokenOf(network, symbol).address as Address,
      abi: erc20Abi,
      functionName: "balanceOf",
      args: [owner as Address],
    });

  /** The last block whose transfers were reported. Unset during setup, whose transfers are not. */
  let reportedBlock: bigint | undefined;
  let reporting = Promise.resolve();

  /** Reports the transfers of new blocks. Call it after anything that may have mined one. */
  const syncTransfers = () => (reporting = reporting.then(reportNewBlocks, reportNewBlocks));
  async function reportNewBlocks() {
    if (reportedBlock === undefined) return;
    const last = await client.getBlockNumber();
    if (last <= reportedBlock) return;
    const logs = await client.getContractEvents({
      address: network.tokens.map(({ address }) => address as Address),
      abi: erc20Abi,
      eventName: "Transfer",
      fromBlock: reportedBlock + 1n,
      toBlock: last,
      strict: true,
    });
    reportedBlock = last;
    for (const { address, args, blockNumber, logIndex, transactionHash } of logs) {
      onTransfer({
        networkId: network.networkId,
        transactionHash,
        blockNumber: Number(blockNumber),
        logIndex,
        time: now(),
        from: holder(args.from),
        to: holder(args.to),
        token: address.toLowerCase(),
        amount: args.value,
      });
    }
  }

  async function setUp() {
    const { bytecode } = require("@account-abstraction/contracts/artifacts/EntryPoint.json") as {
      bytecode: Hex;
    };
    await install(accountContract, accountImplementation);
    await install(paymasterContract, paymaster);
    await run({ to: deployer, data: concat([entryPointSalt, bytecode]), gas: 8_000_000n });
    await run({
      to: entryPoint07Address,
      data: encodeFunctionData({
        abi: entryPoint07Abi,
        functionName: "depositTo",
        args: [paymaster],
      }),
      value: parseEther("1000"),
    });
    await Promise.all(network.tokens.map(issue));
  }

  async function issue({ address, name, symbol, decimals }: Token) {
    await install(tokenContract, address, [name, symbol, decimals]);
    await mint(treasury, symbol, 10n ** BigInt(decimals + 9));
  }

  try {
    await setUp();
  } catch (error) {
    await anvil.stop();
    throw error;
  }

  return {
    client,
    treasury,
    send,
    run,
    runAs,
    install,
    fund,
    payFrom,
    mint,
    balanceOf,
    syncTransfers,
    syncTime,
    async goLive() {
      reportedBlock = await client.getBlockNumber();
    },
    /** Passes a JSON-RPC request to Anvil unchanged. */
    async forward(body: unknown): Promise<unknown> {
      const reply = await fetch(anvil.url, {
        method: "POST",
        headers: { "content-type": "application/json" },
        body: JSON.stringify(body),
      });
      await syncTransfers();
      return reply.json();
    },
    stop: anvil.stop,
  };
}
