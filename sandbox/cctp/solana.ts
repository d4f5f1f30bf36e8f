import { TOKEN_PROGRAM_ID } from "@solana/spl-token";
import { PublicKey, SystemProgram } from "@solana/web3.js";
import { sandboxKeypair, type SolanaChain } from "../chains/solana/chain";
import type { PlayedCall } from "../chains/solana/engine";
import { placeTokenAccount, tokenAccountOf } from "../chains/solana/tokens";
import type { Token } from "../chains/networks";
import { readMessage, widen, writeMessage } from "./message";

export const messageTransmitter = new PublicKey("CCTPV2Sm4AdWt5296sk4P66VBZ7bEhcARwFaaS9YPbeC");
export const tokenMessengerMinter = new PublicKey("CCTPV2vPZJS2u2BBsUoscuikbYjnpFmbFsvVuJdgUMQe");
const feeRecipient = sandboxKeypair("cctp fee recipient").publicKey;

const derive = (program: PublicKey, ...seeds: (string | PublicKey | Buffer)[]) =>
  PublicKey.findProgramAddressSync(
    seeds.map((seed) =>
      typeof seed === "string"
        ? Buffer.from(seed)
        : seed instanceof PublicKey
          ? seed.toBuffer()
          : seed,
    ),
    program,
  )[0];

const transmitterState = derive(messageTransmitter, "message_transmitter");
const messengerState = derive(tokenMessengerMinter, "token_messenger");
const minterState = derive(tokenMessengerMinter, "token_minter");
const remoteMessenger = derive(tokenMessengerMinter, "remote_token_messenger", "6");
export const usedNonceOf = (nonce: Buffer) => derive(messageTransmitter, "used_nonce", nonce);

/** An account's flags in the program's IDL: writable, signer, or both. */
type Mark = "" | "w" | "s" | "ws";
type Expected = [account: PublicKey | undefined, mark?: Mark];

/** Throws when a call's accounts differ from those that the real program requires. */
function check(call: PlayedCall, expected: Expected[]) {
  if (call.accounts.length < expected.length) throw new Error("AccountNotEnoughKeys");
  for (const [index, [account, mark = ""]] of expected.entries()) {
    if (account && !call.accounts[index]!.equals(account)) {
      throw new Error(`ConstraintSeeds: account ${index} is not ${account.toBase58()}`);
    }
    if (mark.includes("w") && !call.writable[index]) throw new Error(`ConstraintMut: ${index}`);
    if (mark.includes("s") && !call.signers[index]) throw new Error(`AccountNotSigner: ${index}`);
  }
}

const isCall = ({ data }: PlayedCall, discriminator: string) =>
  Buffer.from(data.subarray(0, 8)).toString("hex") === discriminator;

const tagAndPayer = 8 + 32 + 8;

/** The message in a burn's event account; undefined for any other account. */
export function messageIn(
  account: { data(): Uint8Array; owner(): Uint8Array } | null,
): Buffer | undefined {
  if (!account || !messageTransmitter.equals(new PublicKey(account.owner()))) return undefined;
  const data = Buffer.from(account.data());
  return data.length > tagAndPayer ? data.subarray(tagAndPayer + 4) : undefined;
}

export function placePrograms(
  { engine, slot }: SolanaChain,
  {
    usdc,
    baseUsdc,
    baseMessenger,
    isAttested,
  }: {
    usdc: Token;
    baseUsdc: string;
    baseMessenger: string;
    isAttested(message: Buffer, attestation: Buffer): boolean;
  },
) {
  const mint = new PublicKey(usdc.address);
  const localToken = derive(tokenMessengerMinter, "local_token", mint);
  const tokenPair = derive(tokenMessengerMinter, "token_pair", "6", widen(baseUsdc));
  const custody = derive(tokenMessengerMinter, "custody", mint);
  const authority = (program: PublicKey) => derive(program, "__event_authority");
  const feeAccount = tokenAccountOf(usdc, feeRecipient);

  // The app reads the fee recipient from bytes 109 to 140 of this account.
  const state = Buffer.concat([Buffer.alloc(109), feeRecipient.toBuffer(), Buffer.alloc(96)]);
  engine.place(messengerState, tokenMessengerMinter, state);
  placeTokenAccount(engine, usdc, feeRecipient);
  // Claims are paid from a custody account, because the program has no mint authority over USDC.
  placeTokenAccount(engine, usdc, minterState, 10n ** 15n, custody);
  engine.placeTable(sandboxKeypair("claim table").publicKey, [
    messageTransmitter,
    tokenMessengerMinter,
    TOKEN_PROGRAM_ID,
    SystemProgram.programId,
    mint,
    transmitterState,
    derive(messageTransmitter, "message_transmitter_authority", tokenMessengerMinter),
    authority(messageTransmitter),
    authority(tokenMessengerMinter),
    messengerState,
    remoteMessenger,
    minterState,
    localToken,
    tokenPair,
    custody,
    feeAccount,
  ]);

  engine.play(tokenMessengerMinter.toBase58(), (call) => {
    if (!isCall(call, "d73c3d2e723780b0")) throw new Error("InstructionFallbackNotFound");
    const [owner, payer, , burned, , , , , , , , event] = call.accounts;
    check(call, [
      [owner, "s"],
      [payer, "ws"],
      [derive(tokenMessengerMinter, "sender_authority")],
      [tokenAccountOf(usdc, owner!), "w"],
      [derive(tokenMessengerMinter, "denylist_account", owner!)],
      [transmitterState, "w"],
      [messengerState],
      [remoteMessenger],
      [minterState],
      [localToken, "w"],
      [mint, "w"],
      [event, "ws"],
      [messageTransmitter],
      [tokenMessengerMinter],
      [TOKEN_PROGRAM_ID],
      [SystemProgram.programId],
      [authority(tokenMessengerMinter)],
      [tokenMessengerMinter],
    ]);
    const data = Buffer.from(call.data);
    const amount = data.readBigUInt64LE(8);
    const maxFee = data.readBigUInt64LE(84);
    if (amount === 0n) throw new Error("InvalidAmount");
    if (maxFee >= amount) throw new Error("InvalidMaxFee");
    if (data.readUInt32LE(16) !== 6) throw new Error("InvalidDestinationDomain");
    const message = writeMessage({
      sourceDomain: 5,
      destinationDomain: 6,
      nonce: Buffer.alloc(32),
      sender: tokenMessengerMinter.toBuffer(),
      recipient: widen(baseMessenger),
      destinationCaller: data.subarray(52, 84),
      minFinalityThreshold: data.readUInt32LE(92),
      finalityThresholdExecuted: 0,
      burnToken: mint.toBuffer(),
      mintRecipient: data.subarray(20, 52),
      amount,
      messageSender: owner!.toBuffer(),
      maxFee,
      feeExecuted: 0n,
      expirationBlock: 0n,
    });
    engine.changeHolding(burned!, -amount);
    const lamports = engine.read(event!)?.lamports() ?? 0n;
    const length = Buffer.alloc(4);
    length.writeUInt32LE(message.length);
    const record = Buffer.concat([
      Buffer.alloc(8),
      payer!.toBuffer(),
      Buffer.alloc(8),
      length,
      message,
    ]);
    if (lamports < engine.rentOf(record.length)) throw new Error("insufficient lamports for rent");
    engine.place(event!, messageTransmitter, record, lamports);
  });

  engine.play(messageTransmitter.toBase58(), (call) => {
    if (!isCall(call, "26907fe11fe1ee19")) throw new Error("InstructionFallbackNotFound");
    const data = Buffer.from(call.data);
    const length = data.readUInt32LE(8);
    const bytes = data.subarray(12, 12 + length);
    const message = readMessage(bytes);
    const [payer, caller] = call.accounts;
    const usedNonce = usedNonceOf(message.nonce);
    const recipient = new PublicKey(message.mintRecipient);
    check(call, [
      [payer, "ws"],
      [caller, "s"],
      [derive(messageTransmitter, "message_transmitter_authority", tokenMessengerMinter)],
      [transmitterState],
      [usedNonce, "w"],
      [tokenMessengerMinter],
      [SystemProgram.programId],
      [authority(messageTransmitter)],
      [messageTransmitter],
      [messengerState],
      [remoteMessenger],
      [minterState],
      [localToken, "w"],
      [tokenPair],
      [feeAccount, "w"],
      [recipient, "w"],
      [custody, "w"],
      [TOKEN_PROGRAM_ID],
      [authority(tokenMessengerMinter)],
      [tokenMessengerMinter],
    ]);
    if (!isAttested(bytes, data.subarray(16 + length))) throw new Error("InvalidAttesterSignature");
    if (message.destinationDomain !== 5) throw new Error("InvalidDestinationDomain");
    if (!message.sender.equals(widen(baseMessenger)))
      throw new Error("InvalidRemoteTokenMessenger");
    if (engine.read(usedNonce)?.data().length) throw new Error("NonceAlreadyUsed");
    if (message.expirationBlock !== 0n && message.expirationBlock <= slot()) {
      throw new Error("MessageExpired");
    }
    const rent = engine.rentOf(9);
    engine.place(usedNonce, messageTransmitter, Buffer.alloc(9, 1), rent);
    engine.place(
      payer!,
      SystemProgram.programId,
      undefined,
      engine.read(payer!)!.lamports() - rent,
    );
    engine.changeHolding(custody, -message.amount);
    engine.changeHolding(feeAccount, message.feeExecuted);
    engine.changeHolding(recipient, message.amount - message.feeExecuted);
  });
}
