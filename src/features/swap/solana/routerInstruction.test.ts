import { Keypair, SystemProgram, TransactionInstruction, type PublicKey } from "@solana/web3.js";
import { takeRouterInstruction } from "./routerInstruction";

const key = () => Keypair.generate().publicKey;
const [router, user, sellAccount, buyAccount, feePayer, stranger] = [
  key(),
  key(),
  key(),
  key(),
  key(),
  key(),
];
const expected = {
  router: router.toBase58(),
  amount: 995_000n,
  minimum: 500n,
  user,
  sellAccount,
  buyAccount,
  feePayer,
};

function swap({
  tag = 0,
  amount = 995_000n,
  minimum = 500n,
  accounts = [user, sellAccount, buyAccount],
  signers = [user] as PublicKey[],
} = {}) {
  const data = Buffer.alloc(17, tag);
  data.writeBigUInt64LE(amount, 1);
  data.writeBigUInt64LE(minimum, 9);
  const keys = [key(), key(), key(), key(), ...accounts].map((pubkey) => ({
    pubkey,
    isSigner: signers.includes(pubkey),
    isWritable: true,
  }));
  return new TransactionInstruction({ programId: router, keys, data });
}

test("only the router's instruction is taken", () => {
  const theft = SystemProgram.transfer({ fromPubkey: user, toPubkey: stranger, lamports: 1 });
  const wanted = swap({ tag: 8 });
  expect(takeRouterInstruction([theft, wanted], expected)).toBe(wanted);
});

const own = [user, sellAccount, buyAccount];
test.each([
  ["not exactly one swap", []],
  ["not exactly one swap", [swap(), swap()]],
  ["unknown instruction", [swap({ tag: 1 })]],
  ["wrong amount", [swap({ amount: 995_001n })]],
  ["wrong minimum", [swap({ minimum: 0n })]],
  ["wrong accounts", [swap({ accounts: [user, sellAccount, stranger] })]],
  ["wrong accounts", [swap({ accounts: [user] })]],
  ["another signer", [swap({ accounts: [...own, stranger], signers: [user, stranger] })]],
  ["another signer", [swap({ accounts: [...own, feePayer] })]],
])("refuses: %s (%#)", (flaw, instructions) => {
  expect(() => takeRouterInstruction(instructions, expected)).toThrow(flaw);
});
