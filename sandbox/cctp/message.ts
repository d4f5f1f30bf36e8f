/** A CCTP v2 burn message: USDC was burned on one chain and may be minted on the other. */
export interface CctpMessage {
  sourceDomain: number;
  destinationDomain: number;
  /** Zeros until the attesters fill it in. */
  nonce: Buffer;
  /** The token messengers of both chains. */
  sender: Buffer;
  recipient: Buffer;
  destinationCaller: Buffer;
  /** The finality that the sender asked for, and the finality at which it was attested. */
  minFinalityThreshold: number;
  finalityThresholdExecuted: number;
  burnToken: Buffer;
  mintRecipient: Buffer;
  amount: bigint;
  messageSender: Buffer;
  maxFee: bigint;
  feeExecuted: bigint;
  /** The message expires at this block of the destination chain. */
  expirationBlock: bigint;
}

const version = 1;

/** Pads an EVM address to 32 bytes. */
export const widen = (address: string) => Buffer.from(address.slice(2).padStart(64, "0"), "hex");

const small = (value: number) => {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32BE(value);
  return bytes;
};
const large = (value: bigint) => Buffer.from(value.toString(16).padStart(64, "0"), "hex");

export const writeMessage = (message: CctpMessage) =>
  Buffer.concat([
    small(version),
    small(message.sourceDomain),
    small(message.destinationDomain),
    message.nonce,
    message.sender,
    message.recipient,
    message.destinationCaller,
    small(message.minFinalityThreshold),
    small(message.finalityThresholdExecuted),
    small(version),
    message.burnToken,
    message.mintRecipient,
    large(message.amount),
    message.messageSender,
    large(message.maxFee),
    large(message.feeExecuted),
    large(message.expirationBlock),
  ]);

export function readMessage(bytes: Buffer): CctpMessage {
  let at = 4;
  const take = (length: number) => bytes.subarray(at, (at += length));
  const takeSmall = () => take(4).readUInt32BE();
  const takeLarge = () => BigInt(`0x${take(32).toString("hex")}`);
  return {
    sourceDomain: takeSmall(),
    destinationDomain: takeSmall(),
    nonce: take(32),
    sender: take(32),
    recipient: take(32),
    destinationCaller: take(32),
    minFinalityThreshold: takeSmall(),
    finalityThresholdExecuted: takeSmall(),
    burnToken: (take(4), take(32)),
    mintRecipient: take(32),
    amount: takeLarge(),
    messageSender: take(32),
    maxFee: takeLarge(),
    feeExecuted: takeLarge(),
    expirationBlock: takeLarge(),
  };
}
