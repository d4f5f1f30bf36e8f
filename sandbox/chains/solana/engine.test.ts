import {
  Keypair,
  PublicKey,
  TransactionInstruction,
  TransactionMessage,
  VersionedTransaction,
} from "@solana/web3.js";
import { networks, tokenOf } from "../networks";
import { createEngine } from "./engine";
import { movementsIn } from "./movements";
import { placeMint, placeTokenAccount, tokenAccountOf } from "./tokens";

test("an emulated program moves tokens or fails, and undo restores the balances", () => {
  const engine = createEngine();
  const usdc = tokenOf(networks.test.solana, "USDC");
  const [payer, burner, table] = [Keypair.generate(), Keypair.generate(), Keypair.generate()];
  engine.place(payer.publicKey, PublicKey.default, undefined, 10n ** 9n);
  placeMint(engine, usdc, 100n);
  placeTokenAccount(engine, usdc, payer.publicKey, 100n);
  const wallet = tokenAccountOf(usdc, payer.publicKey);
  engine.placeTable(table.publicKey, [wallet]);
  engine.play(burner.publicKey.toBase58(), ({ accounts, data }) =>
    engine.changeHolding(accounts[0]!, -BigInt(data[0]!)),
  );

  const burn = (amount: number) => {
    const message = new TransactionMessage({
      payerKey: payer.publicKey,
      recentBlockhash: PublicKey.default.toBase58(),
      instructions: [
        new TransactionInstruction({
          programId: burner.publicKey,
          keys: [{ pubkey: wallet, isSigner: false, isWritable: true }],
          data: Buffer.of(amount),
        }),
      ],
    }).compileToV0Message([
      { key: table.publicKey, state: { addresses: [wallet] }, isActive: () => true } as never,
    ]);
    const transaction = new VersionedTransaction(message);
    transaction.sign([payer]);
    return engine.execute(transaction);
  };
  const held = () => engine.holdingIn(engine.read(wallet))?.amount;

  const first = burn(60);
  expect([first.failure, held()]).toEqual([undefined, 40n]);
  const [token, from] = [usdc.address, payer.publicKey.toBase58()];
  expect(first.movements).toEqual([{ token, from, to: null, amount: 60n }]);
  first.undo();
  expect(held()).toBe(100n);
  const second = burn(101);
  expect(second.failure?.error).toEqual({ InstructionError: [0, { Custom: 1 }] });
  expect(second.logs).toContain("Program log: Error: insufficient funds");
  expect(held()).toBe(100n);
});

test("a payment with a fee is two movements", () => {
  const [token, other] = ["USDC", "SOL"];
  const changes = [
    { token, owner: "payer", by: 20n },
    { token, owner: "ann", by: -100n },
    { token, owner: "bo", by: 80n },
    { token: other, owner: "ann", by: 7n },
  ];
  expect(movementsIn(changes)).toEqual([
    { token, from: "ann", to: "payer", amount: 20n },
    { token, from: "ann", to: "bo", amount: 80n },
    { token: other, from: null, to: "ann", amount: 7n },
  ]);
});
