import { PublicKey, type Transaction, type VersionedTransaction } from "@solana/web3.js";
import { Buffer } from "buffer";
import { keyService } from "./keyService";

/** Adds the signature of an address whose key is held by the key service. */
export async function addSignature(
  transaction: Transaction | VersionedTransaction,
  address: string,
  service = keyService,
): Promise<void> {
  const message =
    "version" in transaction ? transaction.message.serialize() : transaction.serializeMessage();
  const { r, s } = await service.signRawPayload({
    signWith: address,
    payload: Buffer.from(message).toString("hex"),
    encoding: "PAYLOAD_ENCODING_HEXADECIMAL",
    hashFunction: "HASH_FUNCTION_NOT_APPLICABLE",
  });
  transaction.addSignature(new PublicKey(address), Buffer.from(r + s, "hex"));
}
