import { withTimeout } from "@/core/async";
import { queryClient } from "@/core/queryClient";
import { normaliseAddress } from "@/core/text";
import { onramperKeys } from "../intents/queries";
import { onramperService } from "../intents/service";

/**
 * Whether the provider gave the address for one of the user's own sales. What is sent there later belongs
 * to no order. Home keeps the list, so this rarely asks the backend.
 */
export async function isDepositAddress(address: string): Promise<boolean> {
  const reading = queryClient.ensureQueryData({
    queryKey: onramperKeys.intents(),
    queryFn: () => onramperService.getIntents(),
  });
  // Who may not sell has no sales. And nobody's money may be stuck because the cash service is down.
  const intents = await withTimeout(reading, 10_000, []).catch(() => []);
  return intents.some(({ offrampDetails }) => {
    const deposit = offrampDetails?.providerWalletAddress;
    return !!deposit && normaliseAddress(deposit) === normaliseAddress(address);
  });
}
