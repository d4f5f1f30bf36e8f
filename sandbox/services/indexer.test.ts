/** @app-env preview */
import { networks } from "../chains/networks";
import { walletOf } from "../keys";
import { startSandbox, type Sandbox } from "../server";
import base from "./base";
import indexer from "./indexer";
import solana from "./solana";

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  await Promise.all([sandbox.world.use(base).open(), sandbox.world.use(solana).open()]);
});
afterAll(() => sandbox.close());

async function ask(query: string, variables = {}) {
  const reply = await fetch(`${sandbox.url}/indexer`, {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify({ query, variables }),
  });
  return { status: reply.status, ...(await reply.json()) };
}

const transfersOf = async (address: string, page = {}) => {
  const reply = await ask(
    `query ($address: String!, $first: Int, $after: Cursor) {
      assetTransfers(
        first: $first
        after: $after
        orderBy: [BLOCK_NUMBER_DESC]
        filter: { or: [{ fromAddress: { equalTo: $address } }, { toAddress: { equalTo: $address } }] }
      ) {
        nodes { id amount fromAddress toAddress tokenAddress toZorviAddressOwnerType }
        pageInfo { endCursor }
      }
    }`,
    { address, ...page },
  );
  return reply.data.assetTransfers;
};

const accounts = () => {
  const { people, use } = sandbox.world;
  return people.flatMap(({ id }) => {
    const wallet = walletOf(id);
    return [
      { network: networks.main.base, chain: use(base), address: wallet.ethereum.address },
      { network: networks.main.solana, chain: use(solana), address: wallet.solana.address },
    ];
  });
};

test("each seeded history adds up to the on-chain balance and never goes negative", async () => {
  for (const { network, chain, address } of accounts()) {
    const own = address.startsWith("0x") ? address.toLowerCase() : address;
    const { nodes } = await transfersOf(own);
    for (const { symbol, address: token, startingBalance = "0" } of network.tokens) {
      if (startingBalance === "0") continue;
      let balance = 0n;
      for (const { tokenAddress, amount, toAddress } of nodes.toReversed()) {
        if (tokenAddress.toLowerCase() !== token.toLowerCase()) continue;
        balance += toAddress === own ? BigInt(amount) : -BigInt(amount);
        expect(balance).toBeGreaterThanOrEqual(0n);
      }
      expect(balance).toBe(await chain.balanceOf(address, symbol));
    }
  }
});

test("a live transfer is listed first, and an earlier cursor stays valid", async () => {
  const { chain, address } = accounts()[0]!;
  const own = address.toLowerCase();
  const before = await transfersOf(own, { first: 5 });
  await chain.fund(address, "USDC", "12.5");

  const [newest, second] = (await transfersOf(own, { first: 2 })).nodes;
  expect(newest).toMatchObject({ amount: "12500000", toZorviAddressOwnerType: "USER" });
  expect(second).toEqual(before.nodes[0]);
  const next = await transfersOf(own, { first: 1, after: before.pageInfo.endCursor });
  expect(next.nodes).toEqual([(await transfersOf(own)).nodes[6]]);
});

test("a burn flags its transfer, whichever is indexed first", async () => {
  const { addBurn, add } = sandbox.world.use(indexer);
  const transaction = { networkId: "base-mainnet", transactionHash: "0xburn", time: 0 };
  const burn = { maxFee: 1n, mintRecipient: "x", destinationDomain: 5, amount: 5n };
  addBurn({ ...transaction, ...burn, burnToken: "0xusdc", depositor: "0x1" });
  for (const [logIndex, token] of ["0xusdc", "0xother"].entries()) {
    add({ ...transaction, logIndex, token, blockNumber: 1, from: "0x1", to: null, amount: 5n });
  }
  const flagsOf = async (id: string) =>
    (await ask(`{ assetTransfer(id: "base-mainnet-0xburn-${id}") { flags } }`)).data.assetTransfer;
  expect([await flagsOf("0"), await flagsOf("1"), await flagsOf("2")]).toEqual([
    { flags: ["cctp-burn"] },
    { flags: [] },
    null,
  ]);
});

test("a query that doesn't fit the schema is refused", async () => {
  const { status, errors } = await ask("{ assetTransfers { nodes { price } } }");
  expect([status, errors[0].message]).toEqual([
    400,
    'Cannot query field "price" on type "AssetTransfer".',
  ]);
});
