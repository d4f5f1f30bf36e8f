import {
  createAssociatedTokenAccountInstruction,
  createTransferInstruction,
  getAccount,
  getAssociatedTokenAddressSync,
} from "@solana/spl-token";
import {
  Connection,
  Keypair,
  PublicKey,
  Transaction,
  type SendTransactionError,
} from "@solana/web3.js";
import { networks } from "../chains/networks";
import type { ChainTransfer } from "../chains/transfers";
import { walletOf } from "../keys";
import { startSandbox, type Sandbox } from "../server";
import feePayer from "./feePayer";
import prices from "./prices";
import session from "./session";
import solana from "./solana";

const usdc = new PublicKey(networks.test.solana.tokens[0]!.address);
const payer = new PublicKey(process.env.EXPO_PUBLIC_SOLANA_FEE_PAYER!);

let sandbox: Sandbox;
let connection: Connection;
let authorization: string;
beforeAll(async () => {
  sandbox = await startSandbox();
  connection = new Connection(`${sandbox.url}/solana`, "confirmed");
  const { accessToken } = sandbox.world.use(session).signIn(sandbox.world.people[0]!);
  authorization = `Bearer ${accessToken}`;
  await chain().open();
});
afterAll(() => sandbox.close());

const ann = () => walletOf(sandbox.world.people[0]!.id).solana;
const chain = () => sandbox.world.use(solana);

async function ask(path: string, body?: object) {
  const reply = await fetch(`${sandbox.url}/backend/v1/transaction/solana-fee-payer/${path}`, {
    method: body ? "POST" : "GET",
    headers: { authorization, "content-type": "application/json" },
    ...(body && { body: JSON.stringify({ chain: "SOLANA_DEVNET", ...body }) }),
  });
  return { status: reply.status, ...(await reply.json()) };
}

/** Ann sends USDC; the fee payer opens the recipient's account where there is none. */
async function build(amount: number, to = Keypair.generate().publicKey) {
  const from = new PublicKey(ann().address);
  const account = getAssociatedTokenAddressSync(usdc, to);
  const latest = await connection.getLatestBlockhash();
  const transaction = new Transaction({ feePayer: payer, ...latest });
  if (!(await connection.getAccountInfo(account))) {
    transaction.add(createAssociatedTokenAccountInstruction(payer, account, to, usdc));
  }
  transaction.add(
    createTransferInstruction(getAssociatedTokenAddressSync(usdc, from), account, from, amount),
  );
  return { ...latest, transaction, account, to: to.toBase58() };
}

const base64Of = (transaction: Transaction) =>
  transaction.serialize({ requireAllSignatures: false }).toString("base64");

function signRequest(transaction: Transaction) {
  const signature = ann().sign(transaction.serializeMessage());
  transaction.addSignature(new PublicKey(ann().address), Buffer.from(signature));
  return {
    transactionBase64: base64Of(transaction),
    signerAddress: ann().address,
    expectedInstructions: transaction.instructions.map(({ programId, data }) => ({
      programId: programId.toBase58(),
      dataBase64: data.toString("base64"),
    })),
  };
}

const signed = async (transaction: Transaction) => {
  const { data } = await ask("sign", signRequest(transaction));
  return Buffer.from(data.signedTransactionBase64, "base64");
};
const statusOf = async (signature: string) =>
  (await connection.getSignatureStatuses([signature])).value[0];

test("the backend pays for a transfer and opens the recipient's account", async () => {
  const announced: ChainTransfer[] = [];
  chain().onTransfer((event) => announced.push(event));
  const { transaction, account, to } = await build(12_500_000);
  const signature = await connection.sendRawTransaction(await signed(transaction));

  expect(await statusOf(signature)).toMatchObject({ err: null, confirmationStatus: "confirmed" });
  expect((await getAccount(connection, account)).amount).toBe(12_500_000n);
  expect(await chain().balanceOf(ann().address, "USDC")).toBe(87_500_000n);
  expect(await connection.getBalance(new PublicKey(ann().address))).toBe(0);
  expect(announced).toEqual([
    expect.objectContaining({
      networkId: "solana-devnet",
      transactionHash: signature,
      from: ann().address,
      to,
      token: usdc.toBase58(),
      amount: 12_500_000n,
    }),
  ]);
  const landed = await connection.getSignaturesForAddress(account);
  expect(landed.map((entry) => entry.signature)).toEqual([signature]);
});

test("a transfer above the balance fails its preflight, with the reason in the logs", async () => {
  const { transaction } = await build(1e12);
  const sending = connection.sendRawTransaction(await signed(transaction));
  const { message, logs } = await sending.then(
    () => Promise.reject(new Error("It was sent")),
    (error: SendTransactionError) => error,
  );
  expect(message).toContain("Error processing Instruction 1: custom program error: 0x1");
  expect(logs).toContainEqual(expect.stringContaining("insufficient funds"));
});

test("a transaction expires after 150 blocks", async () => {
  const { transaction, lastValidBlockHeight } = await build(1);
  const bytes = await signed(transaction);
  sandbox.world.clock.advance(61_000);
  expect(await connection.getBlockHeight()).toBeGreaterThan(lastValidBlockHeight);
  await expect(connection.sendRawTransaction(bytes)).rejects.toThrow("Blockhash not found");
});

test("a transaction may get lost, fail when it lands, or wait for its confirmation", async () => {
  const { faults, engine } = await chain().open();
  const send = async () => {
    const { transaction } = await build(10);
    return connection.sendRawTransaction(await signed(transaction));
  };
  faults.lose = 1;
  expect(await statusOf(await send())).toBeNull();

  const wallet = getAssociatedTokenAddressSync(usdc, new PublicKey(ann().address));
  const { amount } = await getAccount(connection, wallet);
  faults.beforeExecution = () => engine.changeHolding(wallet, -amount);
  expect(await statusOf(await send())).toMatchObject({
    err: { InstructionError: [1, { Custom: 1 }] },
  });
  engine.changeHolding(wallet, amount);

  faults.confirmAfter = 5000;
  const signature = await send();
  expect((await statusOf(signature))?.confirmationStatus).toBe("processed");
  sandbox.world.clock.advance(5000);
  expect((await statusOf(signature))?.confirmationStatus).toBe("confirmed");
  faults.confirmAfter = 0;
});

test("the fee payer signs only what was expected and what the sender has signed", async () => {
  const { transaction } = await build(10);
  const unsigned = { transactionBase64: base64Of(transaction) };
  const request = signRequest(transaction);
  const [first] = request.expectedInstructions;
  const attempts = [
    { ...request, expectedInstructions: [first] },
    { ...request, ...unsigned },
    { ...request, signerAddress: Keypair.generate().publicKey.toBase58() },
    { ...request, transactionBase64: "AAAA" },
  ];
  const replies = await Promise.all(attempts.map((attempt) => ask("sign", attempt)));
  expect(replies.map(({ status, message }) => [status, message])).toEqual([
    [400, "The instructions are not the expected ones"],
    [400, "A signature is missing or wrong"],
    [400, expect.stringContaining("is no signer of this transaction")],
    [400, "transactionBase64 is no transaction"],
  ]);
});

test("the backend sends a transaction itself, and reports a failure inside its reply", async () => {
  const good = await build(10);
  const sent = await ask("sign", { ...signRequest(good.transaction), sendDirectly: true });
  expect(await statusOf(sent.data.sent.txSignature)).toMatchObject({ err: null });
  expect(sent.data.estimatedFeeLamports).toBe(2_049_280);
  const bad = await build(1e12);
  const failed = await ask("sign", { ...signRequest(bad.transaction), sendDirectly: true });
  expect([failed.status, failed.data.sent.error]).toEqual([
    200,
    expect.stringContaining("custom program error: 0x1"),
  ]);
});

test("a transaction above the free limit needs a fee payment in the token", async () => {
  const { data: config } = await ask("fee-payment-config?chain=SOLANA_DEVNET");
  const ratio = config.ratios.find(({ symbol }: { symbol: string }) => symbol === "USDC");
  expect(ratio).toMatchObject({ mintAddress: usdc.toBase58(), unitsPerSol: "150000000" });

  const { transaction, to } = await build(10);
  const quote = async () =>
    (await ask("fee-payment-quote", { transactionBase64: base64Of(transaction) })).data;
  expect(await quote()).toEqual({
    totalRequiredLamports: 2_049_280,
    isExempt: false,
    hasSufficientSplPayment: false,
    ataRentCount: 1,
  });
  const [from, into] = [new PublicKey(ann().address), payer].map((owner) =>
    getAssociatedTokenAddressSync(usdc, owner),
  );
  // 0.00204928 SOL at 150 dollars.
  transaction.add(createTransferInstruction(from!, into!, new PublicKey(ann().address), 307_392));
  expect(await quote()).toMatchObject({ hasSufficientSplPayment: true });

  await chain().fund(to, "USDC", "1");
  const again = await build(10, new PublicKey(to));
  const cheap = { transactionBase64: base64Of(again.transaction) };
  expect((await ask("fee-payment-quote", cheap)).data).toMatchObject({
    totalRequiredLamports: 10_000,
    isExempt: true,
  });
  sandbox.world.use(feePayer).settings.exemptionLamports = 0;
  sandbox.world.use(prices).set("SOL", "2000");
  expect((await ask("fee-payment-quote", cheap)).data).toMatchObject({ isExempt: false });
});
