import { ceil, div, times } from "@/i18n/format";
import { fetchIris } from "./iris";
import { getIrisBaseUrlForRoute, type CctpRoute } from "./routes";

interface CctpFeeRate {
  /** In basis points; may have a fraction. */
  feeBps: number;
  minFinalityThreshold: number;
}

export interface CctpTransferFee {
  /** In base units of USDC: Circle takes no more than this. */
  maxFee: bigint;
  minFinalityThreshold: number;
}

interface FeeOption {
  finalityThreshold: number | string;
  minimumFee: number | string;
}

/** Options up to this threshold are "fast": they don't wait for the burn to be finalised. */
const fastThreshold = 1000;
const halfAnHour = 1_800_000;

const known = new Map<string, CctpFeeRate & { until: number }>();

/** Has the next transfer ask for its rate, although the last answer is fresh. */
export const forgetCctpFeeRates = () => known.clear();

/** The current fee rate of a fast transfer. */
export async function getCctpFeeRate(route: CctpRoute): Promise<CctpFeeRate> {
  const { sourceDomain, destinationDomain } = route;
  const key = `${sourceDomain}-${destinationDomain}`;
  const cached = known.get(key);
  if (cached && cached.until > Date.now()) return cached;

  const options = await fetchIris(
    `${getIrisBaseUrlForRoute(route)}/v2/burn/USDC/fees/${sourceDomain}/${destinationDomain}`,
    async (response) => {
      if (!response.ok) throw new Error(`Failed to fetch CCTP fees: ${response.statusText}`);
      return (await response.json()) as FeeOption[];
    },
  );
  const option = options.find(
    ({ finalityThreshold }) => Number(finalityThreshold) <= fastThreshold,
  );
  if (!option) throw new Error("No fast transfer option available");
  const feeBps = Number(option.minimumFee);
  if (!Number.isFinite(feeBps) || feeBps < 0) {
    throw new Error(`Invalid minimumFee: ${option.minimumFee}`);
  }
  const rate = { feeBps, minFinalityThreshold: Number(option.finalityThreshold) };
  known.set(key, { ...rate, until: Date.now() + halfAnHour });
  return rate;
}

/**
 * The maximum fee for an amount in base units. It is rounded up, because Circle rejects a lower
 * one.
 */
export async function getCctpTransferFee(
  route: CctpRoute,
  amount: bigint,
): Promise<CctpTransferFee> {
  try {
    const { feeBps, minFinalityThreshold } = await getCctpFeeRate(route);
    return { maxFee: BigInt(ceil(div(times(amount, feeBps), 10_000), 0)), minFinalityThreshold };
  } catch (error) {
    console.warn("Error fetching CCTP fees:", error);
    throw error;
  }
}

/**
 * Asks Circle to attest an expired message again. Its own library begins the nonce with "0x", so that
 * form follows when the bare one is refused: without an attestation burned money can't be claimed.
 */
export async function reattestCctpMessage(route: CctpRoute, nonce: string): Promise<void> {
  const digits = nonce.trim().replace(/^0x/i, "");
  if (!digits) throw new Error("Missing nonce for CCTP re-attestation");
  const ask = (name: string) =>
    fetchIris(
      `${getIrisBaseUrlForRoute(route)}/v2/reattest/${encodeURIComponent(name)}`,
      async (response) => {
        if (response.ok) return;
        const reason = await response.text();
        throw new Error(reason || `CCTP re-attest failed with status ${response.status}`);
      },
      { method: "POST" },
    );
  await ask(digits).catch(() => ask(`0x${digits}`));
}
