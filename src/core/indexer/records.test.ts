import { walletOf } from "../../../sandbox/keys";
import { useSandbox } from "../testing/sandbox";
import { execute } from "./client";
import { loadExchange } from "./exchangeBatcher";
import {
  GetAssetTransferByIdDocument,
  GetCctpBurnByTxHashDocument,
  GetCctpClaimByTxHashDocument,
  GetExchangeByTxHashDocument,
} from "./records";
import { GetWalletTransactionsDocument, type AssetTransfer } from "./transfers";

const sandbox = useSandbox();
let transfers: AssetTransfer[];

beforeAll(async () => {
  const { ethereum, solana } = walletOf(sandbox.world.people[0]!.id);
  const histories = await Promise.all(
    [ethereum.address.toLowerCase(), solana.address].map((walletAddress) =>
      execute(GetWalletTransactionsDocument, { walletAddress, first: 200, orderBy: [] }),
    ),
  );
  transfers = histories.flatMap(({ assetTransfers }) => assetTransfers!.nodes as AssetTransfer[]);
});
beforeEach(() => void (sandbox.requests.length = 0));

const flagged = (flag: string, networkId = "") => {
  const found = transfers.find(
    (one) => one.flags?.includes(flag) && one.networkId.startsWith(networkId),
  )!;
  return { ...found, txHash: found.transactionHash };
};
const sentHashes = () => sandbox.requests.map(({ body }) => (body as any).variables.txHashes);

test("a transfer and its related records are loaded", async () => {
  const [burn, claim, swap] = ["cctp-burn", "cctp-claim", "swap-in"].map((flag) => flagged(flag));
  const of = ({ txHash, networkId }: { txHash: string; networkId: string }) => ({
    txHash,
    networkId,
  });

  expect(await execute(GetAssetTransferByIdDocument, { id: burn!.id })).toMatchObject({
    assetTransfer: { transactionHash: burn!.txHash },
  });
  expect(await execute(GetCctpBurnByTxHashDocument, of(burn!))).toMatchObject({
    cctpBurns: { nodes: [{ amount: burn!.amount, destinationDomain: 5, maxFee: "10000" }] },
  });
  expect(await execute(GetCctpClaimByTxHashDocument, of(claim!))).toMatchObject({
    cctpClaims: { nodes: [{ amount: claim!.amount, sourceDomain: 6, feeCollected: "5000" }] },
  });
  expect(await execute(GetExchangeByTxHashDocument, of(swap!))).toMatchObject({
    exchanges: { nodes: [{ fromAmount: swap!.amount, fromToken: swap!.tokenAddress }] },
  });
});

test("the swaps of a list come with one request for each network", async () => {
  const [onBase, onSolana] = [flagged("swap-in", "base"), flagged("swap-in", "solana")];
  const found = await Promise.all([
    loadExchange(onBase.txHash, onBase.networkId),
    loadExchange(onBase.txHash.toUpperCase(), onBase.networkId),
    loadExchange("0xNone", onBase.networkId),
    loadExchange(onSolana.txHash, onSolana.networkId),
    loadExchange(onSolana.txHash.toLowerCase(), onSolana.networkId),
  ]);
  expect(found.map((exchange) => exchange?.transactionHash)).toEqual([
    onBase.txHash,
    onBase.txHash,
    undefined,
    onSolana.txHash,
    undefined,
  ]);
  expect(sentHashes()).toEqual(
    expect.arrayContaining([
      [onBase.txHash, "0xnone"],
      [onSolana.txHash, onSolana.txHash.toLowerCase()],
    ]),
  );
});

test("a hundred hashes fit into one request", async () => {
  const hashes = Array.from({ length: 230 }, (_, i) => `0x${i}`);
  await Promise.all(hashes.map((hash) => loadExchange(hash, "base-sepolia")));
  expect(
    sentHashes()
      .map((sent) => sent.length)
      .sort(),
  ).toEqual([100, 100, 30]);
});
