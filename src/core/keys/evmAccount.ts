import { getTypesForEIP712Domain, hashMessage, serializeSignature, serializeTypedData } from "viem";
import type { Hex, LocalAccount, TypedDataDefinition } from "viem";
import { toAccount } from "viem/accounts";
import { keyService } from "./keyService";
import type { RawPayload } from "./model";

/** A viem account whose key is held by the key service. */
export function createEvmAccount(address: Hex, service = keyService): LocalAccount {
  async function sign(payload: string, encoding: RawPayload["encoding"]) {
    const { r, s, v } = await service.signRawPayload({
      signWith: address,
      payload,
      encoding,
      hashFunction: "HASH_FUNCTION_NO_OP",
    });
    return { r: `0x${r}`, s: `0x${s}`, yParity: Number.parseInt(v, 16) } as const;
  }
  const signHash = async (hash: Hex) =>
    serializeSignature(await sign(hash, "PAYLOAD_ENCODING_HEXADECIMAL"));

  return toAccount({
    address,
    sign: ({ hash }) => signHash(hash),
    signMessage: ({ message }) => signHash(hashMessage(message)),
    async signTypedData(parameters) {
      const { domain = {}, types, primaryType, message } = parameters as TypedDataDefinition;
      // Without an explicit EIP712Domain type the domain would be left out of the signed data.
      const EIP712Domain = getTypesForEIP712Domain({ domain });
      const data = { domain, types: { EIP712Domain, ...types }, primaryType, message };
      const text = serializeTypedData(data as TypedDataDefinition);
      return serializeSignature(await sign(text, "PAYLOAD_ENCODING_EIP712"));
    },
    async signAuthorization({ chainId, nonce, ...request }) {
      const delegate = request.contractAddress ?? request.address;
      const payload = JSON.stringify({ address: delegate, chainId, nonce });
      const signature = await sign(payload, "PAYLOAD_ENCODING_EIP7702_AUTHORIZATION");
      return { address: delegate, chainId, nonce, ...signature };
    },
    // The account sends only user operations, which are signed as messages.
    signTransaction: () => Promise.reject(new Error("This account signs no transactions")),
  });
}
