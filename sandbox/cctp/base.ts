import { bytesToHex, keccak256, parseAbi, parseEventLogs, type Address, type Hex } from "viem";
import { privateKeyToAccount, sign } from "viem/accounts";
import { createHash } from "node:crypto";
import type { BaseChain } from "../chains/base/chain";
import messageTransmitterContract from "../chains/base/contracts/MessageTransmitter.json";
import tokenMessengerContract from "../chains/base/contracts/TokenMessenger.json";
import type { ChainTransfer } from "../chains/transfers";

const abi = parseAbi([
  "event MessageSent(bytes message)",
  "event MintAndWithdraw(address indexed mintRecipient, uint256 amount, address indexed mintToken, uint256 feeCollected, bytes32 sender, uint32 sourceDomain)",
]);

const secretOf = (name: string) =>
  bytesToHex(createHash("sha256").update(`zorvi sandbox ${name}`).digest());

/** The contract expects the signatures sorted by signer address. */
const attesters = ["attester 1", "attester 2"]
  .map((name) => ({
    privateKey: secretOf(name),
    address: privateKeyToAccount(secretOf(name)).address,
  }))
  .sort((a, b) => a.address.toLowerCase().localeCompare(b.address.toLowerCase()));

/** Both attesters' signatures of a message, 130 bytes in all. */
export async function attest(message: Buffer): Promise<Hex> {
  const hash = keccak256(message);
  const signatures = await Promise.all(
    attesters.map(({ privateKey }) => sign({ hash, privateKey, to: "hex" })),
  );
  return `0x${signatures.map((signature) => signature.slice(2)).join("")}`;
}

export async function placeContracts(
  chain: BaseChain,
  {
    token,
    tokenMessenger,
    messageTransmitter,
    remoteMessenger,
  }: Record<"token" | "tokenMessenger" | "messageTransmitter", Address> & {
    remoteMessenger: Uint8Array;
  },
) {
  const signers = attesters.map(({ address }) => address);
  await chain.install(messageTransmitterContract, messageTransmitter, signers);
  await chain.install(tokenMessengerContract, tokenMessenger, [
    token,
    messageTransmitter,
    5,
    bytesToHex(remoteMessenger),
    chain.treasury,
  ]);
}

/** The CCTP message that a transaction sent, or the mint that it received. */
export async function readEvents({ client }: BaseChain, { transactionHash }: ChainTransfer) {
  const { logs } = await client.getTransactionReceipt({ hash: transactionHash as Hex });
  const events = parseEventLogs({ abi, logs });
  const sent = events.find((event) => event.eventName === "MessageSent");
  const minted = events.find((event) => event.eventName === "MintAndWithdraw");
  return {
    sent: sent && Buffer.from(sent.args.message.slice(2), "hex"),
    minted: minted?.args,
  };
}
