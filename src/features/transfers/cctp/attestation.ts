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
  /** The message's nonce, as hex. */
  eventNonce?: string | undefined;
  /** The nonce as it was received, not normalised. */
  rawEventNonce?: string | undefined;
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
    rawEventNonce: read("eventNonce", normalizeRawString),
  };
}

export const validateCctpClaimAttestation = (
  attestation: PartialAttestation,
): attestation is CctpClaimAttestation =>
  Boolean(attestation.message) && isValidCctpAttestation(attestation.attestation);

interface IrisPollOptions {
  sourceDomain: number;
  transactionHash: string;
  irisBaseUrl?: string | undefined;
  /** An expired attestation, which is skipped. */
  excludeAttestation?: string | undefined;
  /** Both in milliseconds. */
  intervalMs?: number | undefined;
  timeoutMs?: number | undefined;
  onPending?: ((eventNonce: string) => void) | undefined;
}

async function readFirstMessage(response: Response): Promise<IrisMessage | undefined> {
  if (!response.ok) return undefined;
  return ((await response.json()) as { messages?: IrisMessage[] }).messages?.[0];
}

/** Polls Iris until the attestation is complete. Failed requests are repeated. */
export async function pollIrisAttestation({
  sourceDomain,
  transactionHash,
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
    const found = await fetchIris(url, readFirstMessage, { timeout }).catch(() => undefined);
    if (found?.eventNonce) onPending?.(found.eventNonce);
    const attestation = normalizeHex(found?.attestation);
    const message = normalizeHex(found?.message);
    const isOld = attestation?.toLowerCase() === excludeAttestation?.toLowerCase();
    if (found?.status === "complete" && message && attestation && !isOld) {
      return {
        message,
        attestation,
        eventNonce: normalizeHex(found.eventNonce),
        rawEventNonce: normalizeRawString(found.eventNonce),
        status: found.status,
      };
    }
    await sleep(intervalMs);
  }
  throw new Error("Attestation polling timed out");
}

interface IrisFetchOptions extends Pick<
  IrisPollOptions,
  "excludeAttestation" | "intervalMs" | "timeoutMs"
> {
  route: CctpRoute;
  burnTxHash: string | undefined;
  fallbackEventNonce?: string | undefined;
  fallbackRawEventNonce?: string | undefined;
}

/** Fetches a burn's attestation from Iris. Nonces that the caller already has take precedence. */
export async function fetchCctpClaimAttestationFromIris({
  route,
  burnTxHash,
  fallbackEventNonce,
  fallbackRawEventNonce,
  excludeAttestation,
  intervalMs = 2000,
  timeoutMs = 20_000,
}: IrisFetchOptions): Promise<CctpClaimAttestation> {
  const transactionHash = normalizeTxHash(burnTxHash, route.sourceChain === "solana");
  if (!transactionHash) throw new Error("Missing burn tx hash to fetch attestation");
  const found = await pollIrisAttestation({
    sourceDomain: route.sourceDomain,
    transactionHash,
    irisBaseUrl: getIrisBaseUrlForRoute(route),
    excludeAttestation,
    intervalMs,
    timeoutMs,
  });
  if (!validateCctpClaimAttestation(found)) {
    throw new Error("Attestation is invalid for CCTP claim");
  }
  return {
    message: found.message,
    attestation: found.attestation,
    eventNonce: fallbackEventNonce || found.eventNonce,
    rawEventNonce: fallbackRawEventNonce || found.rawEventNonce,
    source: "iris",
  };
}
