import { useQueries, useQuery, type QueryFunctionContext } from "@tanstack/react-query";
import { correctedNow } from "@/core/clock";
import { hasJoinedCampaign } from "../campaign";
import type { FridayDrawCampaign } from "../model";
import { isUnrevealed } from "../phase";
import { claimStatusQuery, fridayDrawKeys, participationQuery } from "../queries";
import { fridayDrawService } from "../service";

const DAY_S = 86_400;

/** Saves the questions about old draws. A day more, since staff may hold a draw some time after its end. */
function mayBeClaimed({ endAt, configJson }: FridayDrawCampaign) {
  const claimSeconds = configJson?.claimExpireSeconds || 3 * DAY_S;
  return Date.parse(endAt) + 1000 * (claimSeconds + DAY_S) > correctedNow();
}

/** The latest draws of all series that were held with the user. */
async function readDrawnCampaigns({ client }: QueryFunctionContext) {
  const campaigns = await fridayDrawService.getCampaigns({ status: "DRAWN" });
  const recent = campaigns.filter(mayBeClaimed);
  const parts = await Promise.all(
    recent.map(({ id }) => client.fetchQuery(participationQuery(id))),
  );
  return recent.filter((_, index) => hasJoinedCampaign(parts[index]));
}

/** The draws whose result waits for the user, whether or not the series on display still shows them. */
export function useWaitingDraws() {
  const { data: drawn = [], isLoading } = useQuery({
    queryKey: fridayDrawKeys.drawnCampaigns(),
    queryFn: readDrawnCampaigns,
  });
  const claims = useQueries({ queries: drawn.map(({ id }) => claimStatusQuery(id)) });
  return {
    waitingDraws: drawn.filter((_, index) => isUnrevealed(claims[index]?.data?.claimStatus)),
    isLoading: isLoading || claims.some((claim) => claim.isLoading),
  };
}
