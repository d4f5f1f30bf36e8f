import { sleep } from "@/core/async";
import { ATTESTATION_TESTNET_URL } from "@/core/constants";
import { base58Length } from "@/wallet/solana/base58";
import { fetchIris } from "./iris";
import { getIrisBaseUrlForRoute, type CctpRoute } from "./routes";

/*
 * Circle's signature over a burn message, which the destination chain needs before it mints. It
 * normally comes with the plan; otherwise Circle's Iris API returns it for the burn's hash.
 */

export interface CctpClaimAttestation {
  /** The burn's message, as hex. */
  message: string;
  /** Two signatures of 65 bytes, as hex. */
  attestation: string;
  /** The message's nonce as hex, where the service has stated it. */
  eventNonce?: string | undefined;
  source?: "iris" | undefined;
  status?: string | undefined;
}

/** An attestation whose fields may be missing. */
type PartialAttestation = {
  [Field in keyof CctpClaimAttestation]?: CctpClaimAttestation[Field] | undefined;
};

interface IrisMessage {
  status?: string;
  message?: string;
  attestation?: string;
  eventNonce?: string;
}

/** A part of a burn's message, as hex. `end` is the first byte after it. */
const sliceMessage = (message: string, start: number, end: number) =>
  `0x${message.replace(/^0x/i, "").slice(2 * start, 2 * end)}` as const;

/** The nonce follows the message's version and both domains. */
export const nonceOf = (message: string) => sliceMessage(message, 12, 44);

/** Several users' burns on Base can share a transaction, so a burn is known by who gets its money. */
const isMintedTo = (mintRecipient: string | undefined, message: string | undefined) =>
  !mintRecipient ||
  sliceMessage(message ?? "", 184, 216).toLowerCase() === mintRecipient.toLowerCase();

function normalizeRawString(value: unknown): string | undefined {
  const text = typeof value === "string" ? value.trim() : "";
  return text || undefined;
}

function normalizeHex(value: unknown): string | undefined {
  const text = normalizeRawString(value);
  if (!text || text === "0x") return undefined;
  return text.startsWith("0x") ? text : `0x${text}`;
}

const isValidCctpAttestation = (attestation: string | undefined) =>
  /^0x[\da-f]{260}$/i.test(attestation ?? "");

/** A Solana transaction is identified by its 64-byte signature in base58. */
function normalizeTxHash(value: unknown, isOnSolana: boolean): string | undefined {
  const text = normalizeRawString(value);
  if (!text || isOnSolana) return text && base58Length(text) === 64 ? text : undefined;
  const hash = text.startsWith("0x") ? text : `0x${text}`;
  return /^0x[\da-f]{64}$/i.test(hash) ? hash : undefined;
}

/** Reads an attestation step's metadata, whose fields are either flat or nested under `attestation`. */
export function parseCctpClaimAttestationMetadata(
  metadata: Record<string, unknown> | null | undefined,
): PartialAttestation {
  if (!metadata) return {};
  const { attestation } = metadata;
  const nested =
    typeof attestation === "object" && attestation !== null
      ? (attestation as Record<string, unknown>)
      : {};
  const read = (field: string, normalize: (value: unknown) => string | undefined) =>
    normalize(metadata[field]) ?? normalize(nested[field]);
  return {
    message: read("message", normalizeHex),
    attestation: read("attestation", normalizeHex),
    eventNonce: read("eventNonce", normalizeHex),
  };
}

export const validateCctpClaimAttestation = (
  attestation: PartialAttestation,
  mintRecipient?: string,
): attestation is CctpClaimAttestation =>
  Boolean(attestation.message) &&
  isValidCctpAttestation(attestation.attestation) &&
  isMintedTo(mintRecipient, attestation.message);

interface IrisPollOptions {
  sourceDomain: number;
  transactionHash: string;
  /** Who gets the money, as the message names it. Without it the transaction's first message is taken. */
  mintRecipient?: string | undefined;
  irisBaseUrl?: string | undefined;
  /** An expired attestation, which is skipped. */
  excludeAttestation?: string | undefined;
  /** Both in milliseconds. */
  intervalMs?: number | undefined;
  timeoutMs?: number | undefined;
  onPending?: ((eventNonce: string) => void) | undefined;
}

async function readMessages(response: Response): Promise<IrisMessage[] | undefined> {
  if (!response.ok) return undefined;
  return ((await response.json()) as { messages?: IrisMessage[] }).messages;
}

/** Polls Iris until the attestation is complete. Failed requests are repeated. */
export async function pollIrisAttestation({
  sourceDomain,
  transactionHash,
  mintRecipient,
  irisBaseUrl = ATTESTATION_TESTNET_URL,
  excludeAttestation,
  intervalMs = 8000,
  timeoutMs = 10_000,
  onPending,
}: IrisPollOptions): Promise<CctpClaimAttestation> {
  const url = `${irisBaseUrl}/v2/messages/${sourceDomain}?transactionHash=${transactionHash}`;
  const until = Date.now() + timeoutMs;
  while (Date.now() < until) {
    const timeout = until - Date.now();
    const messages = await fetchIris(url, readMessages, { timeout }).catch(() => undefined);
    const found = messages?.find((one) => isMintedTo(mintRecipient, one.message));
    if (found?.eventNonce) onPending?.(found.eventNonce);
    const attestation = normalizeHex(found?.attestation);
    const message = normalizeHex(found?.message);
    const isOld = attestation?.toLowerCase() === excludeAttestation?.toLowerCase();
    if (found?.status === "complete" && message && attestation && !isOld) {
      return {
        message,
        attestation,
        eventNonce: normalizeHex(found.eventNonce),
        status: found.status,
      };
    }
    await sleep(intervalMs);
  }
  throw new Error("Attestation polling timed out");
}

interface IrisFetchOptions extends Pick<
  IrisPollOptions,
  "mintRecipient" | "excludeAttestation" | "intervalMs" | "timeoutMs"
> {
  route: CctpRoute;
  burnTxHash: string | undefined;
}

/** Fetches a burn's attestation from Iris. */
export async function fetchCctpClaimAttestationFromIris({
  route,
  burnTxHash,
  mintRecipient,
  excludeAttestation,
  intervalMs = 2000,
  timeoutMs = 20_000,
}: IrisFetchOptions): Promise<CctpClaimAttestation> {
  const transactionHash = normalizeTxHash(burnTxHash, route.sourceChain === "solana");
  if (!transactionHash) throw new Error("Missing burn tx hash to fetch attestation");
  const found = await pollIrisAttestation({
    sourceDomain: route.sourceDomain,
    transactionHash,
    mintRecipient,
    irisBaseUrl: getIrisBaseUrlForRoute(route),
    excludeAttestation,
    intervalMs,
    timeoutMs,
  });
  if (!validateCctpClaimAttestation(found)) {
    throw new Error("Attestation is invalid for CCTP claim");
  }
  return { ...found, source: "iris" };
}
