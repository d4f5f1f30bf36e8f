import {
  concat,
  createTestClient,
  defineChain,
  encodeFunctionData,
  erc20Abi,
  http,
  parseAbi,
  parseEther,
  publicActions,
  walletActions,
  zeroAddress,
  type Address,
  type Hex,
  type SignedAuthorization,
} from "viem";
import { entryPoint07Abi, entryPoint07Address } from "viem/account-abstraction";
import { toUnits, tokenOf, type EvmChain, type Token } from "../networks";
import type { ChainTransfer } from "../transfers";
import { startAnvil } from "./anvil";
import contracts from "./contracts.json";

/** The account contract (Kernel 0.3.3) to which the app's client hands the code of a user's address. */
export const accountImplementation = "0xd6CEDDe84be40893d153Be9d467CD6aD37875b28";
export const paymaster = "0x5a4d0b0c00000000000000000000000000000001";

/** The engine has it from the start. With this salt it puts the entry point at its usual address. */
const deployer = "0x4e59b44847b379578588920ca78fbf26c0b4956c";
const entryPointSalt = "0x90d8084deab30c2a37c45e8d47f49f2f7965183cb6990a98943ef94940681de3";

const tokenAbi = parseAbi([
  "function setUp(string name, string symbol, uint8 decimals)",
  "function mint(address to, uint256 amount)",
]);

const holder = (address: Address) => (address === zeroAddress ? null : address.toLowerCase());

interface Transaction {
  to: Address;
  data?: Hex;
  value?: bigint;
  gas?: bigint;
  authorizationList?: SignedAuthorization[];
}

export type BaseChain = Awaited<ReturnType<typeof openBase>>;

/** An Ethereum node with the contracts that the app meets on Base. */
export async function openBase(
  network: EvmChain,
  now: () => number,
  onTransfer: (transfer: ChainTransfer) => void,
) {
  const anvil = await startAnvil(network.chainId);
  const client = createTestClient({
    mode: "anvil",
    chain: defineChain({
      id: network.chainId,
      name: network.networkId,
      nativeCurrency: { name: "Ether", symbol: "ETH", decimals: 18 },
      rpcUrls: { default: { http: [anvil.url] } },
    }),
    transport: http(anvil.url, { retryCount: 0 }),
    pollingInterval: 5,
    cacheTime: 0,
  })
    .extend(publicActions)
    .extend(walletActions);

  /** An account of the engine's own, which signs for it: it pays for whatever the sandbox sends. */
  const [treasury] = (await client.getAddresses()) as [Address];
  let sending: Promise<unknown> = Promise.resolve();

  /** Sends from the treasury, one after the other: the engine would give two at once the same nonce. */
  function send(transaction: Transaction): Promise<Hex> {
    const sent = sending.then(() => client.sendTransaction({ ...transaction, account: treasury }));
    sending = sent.catch(() => {});
    return sent;
  }

  /** Sends from the treasury and waits until it is done. */
  async function run(transaction: Transaction): Promise<Hex> {
    const hash = await send(transaction);
    const { status } = await client.waitForTransactionReceipt({ hash });
    if (status !== "success") throw new Error(`The transaction ${hash} was reverted`);
    return hash;
  }

  /** Puts a contract of the folder "contracts" at an address. No constructor runs. */
  const place = (name: keyof typeof contracts.compiled, address: Address) =>
    client.setCode({ address, bytecode: contracts.compiled[name].code as Hex });

  /** Somebody outside the app sends tokens. */
  async function fund(to: string, symbol: string, amount: string): Promise<Hex> {
    const { address, decimals } = tokenOf(network, symbol);
    const args = [to as Address, toUnits(amount, decimals)] as const;
    const hash = await run({
      to: address as Address,
      data: encodeFunctionData({ abi: erc20Abi, functionName: "transfer", args }),
    });
    await report();
    return hash;
  }

  const balanceOf = (owner: string, symbol: string): Promise<bigint> =>
    client.readContract({
      address: tokenOf(network, symbol).address as Address,
      abi: erc20Abi,
      functionName: "balanceOf",
      args: [owner as Address],
    });

  /** What moved up to this block has been told. While the chain is being prepared, nothing is news. */
  let told: bigint | undefined;
  let reporting = Promise.resolve();

  /** Tells of the tokens that moved since it was last called. Whatever may have mined a block calls it. */
  const report = () => (reporting = reporting.then(tellNew, tellNew));
  async function tellNew() {
    const last = await client.getBlockNumber();
    if (told === undefined || last <= told) return;
    const logs = await client.getContractEvents({
      address: network.tokens.map(({ address }) => address as Address),
      abi: erc20Abi,
      eventName: "Transfer",
      fromBlock: told + 1n,
      toBlock: last,
      strict: true,
    });
    told = last;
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
    await place("Account", accountImplementation);
    await place("Paymaster", paymaster);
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

  async function issue({ name, symbol, decimals, ...token }: Token) {
    const to = token.address as Address;
    await place("Token", to);
    const names = { functionName: "setUp", args: [name, symbol, decimals] } as const;
    await run({ to, data: encodeFunctionData({ abi: tokenAbi, ...names }) });
    const supply = { functionName: "mint", args: [treasury, 10n ** BigInt(decimals + 9)] } as const;
    await run({ to, data: encodeFunctionData({ abi: tokenAbi, ...supply }) });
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
    place,
    fund,
    balanceOf,
    report,
    async goLive() {
      told = await client.getBlockNumber();
    },
    /** Hands a JSON-RPC request to the node as it is. */
    async forward(body: unknown): Promise<unknown> {
      const reply = await fetch(anvil.url, {
        method: "POST",
        headers: { "content-type": "application/json" },
        body: JSON.stringify(body),
      });
      await report();
      return reply.json();
    },
    stop: anvil.stop,
  };
}
