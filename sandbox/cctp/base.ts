import {
  bytesToHex,
  encodeFunctionData,
  keccak256,
  parseAbi,
  parseEventLogs,
  type Address,
  type Hex,
} from "viem";
import { privateKeyToAccount, sign } from "viem/accounts";
import { createHash } from "node:crypto";
import type { BaseChain } from "../chains/base/chain";
import type { ChainTransfer } from "../chains/transfers";

const abi = parseAbi([
  "function setUp(address first, address second)",
  "function setUp(address token, address transmitter, uint32 remoteDomain, bytes32 remoteMessenger, address feeRecipient)",
  "event MessageSent(bytes message)",
  "event MintAndWithdraw(address indexed mintRecipient, uint256 amount, address indexed mintToken, uint256 feeCollected, bytes32 sender, uint32 sourceDomain)",
]);

const secretOf = (name: string) =>
  bytesToHex(createHash("sha256").update(`zorvi sandbox ${name}`).digest());

/** The contracts want their signatures in the order of their addresses. */
const attesters = ["attester 1", "attester 2"]
  .map((name) => ({
    privateKey: secretOf(name),
    address: privateKeyToAccount(secretOf(name)).address,
  }))
  .sort((a, b) => a.address.toLowerCase().localeCompare(b.address.toLowerCase()));

/** What both attesters sign of a message: 130 bytes. */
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
  await chain.place("MessageTransmitter", messageTransmitter);
  await chain.place("TokenMessenger", tokenMessenger);
  const [first, second] = attesters.map(({ address }) => address) as [Address, Address];
  await chain.run({
    to: messageTransmitter,
    data: encodeFunctionData({ abi, functionName: "setUp", args: [first, second] }),
  });
  await chain.run({
    to: tokenMessenger,
    data: encodeFunctionData({
      abi,
      functionName: "setUp",
      args: [token, messageTransmitter, 5, bytesToHex(remoteMessenger), chain.treasury],
    }),
  });
}

/** The message that left in a transaction, or what arrived by one. */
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
