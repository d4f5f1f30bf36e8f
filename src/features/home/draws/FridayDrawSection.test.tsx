import { act, screen, waitFor } from "@testing-library/react-native";
import { router } from "expo-router";
import { queryClient } from "@/core/queryClient";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import type { FridayDrawCampaign } from "@/features/fridaydraw/model";
import { fridayDrawKeys } from "@/features/fridaydraw/queries";
import { renderApp } from "@/ui/testing/renderApp";
import { day } from "../../../../sandbox/clock";
import campaigns from "../../../../sandbox/services/fridaydraw/campaigns";
import { iso } from "../../../../sandbox/services/fridaydraw/model";
import { seeded } from "../../../../sandbox/services/fridaydraw/seed";
import { FridayDrawSection } from "./FridayDrawSection";

const sandbox = useSandbox();
const ended = "Daverizuz Drop #3";
const next = "Season Finale Drop";

test("a draw that ends before the user's eyes stays in view until the tab is left", async () => {
  const { find, update } = sandbox.world.use(campaigns);
  const endsIn = (time: number) => update(find(seeded.open)!, { endAt: iso(Date.now() + time) });
  const statusInSeries = () =>
    queryClient
      .getQueriesData<FridayDrawCampaign[]>({ queryKey: fridayDrawKeys.allSeriesCampaigns() })
      .flatMap(([, series]) => series ?? [])
      .find(({ id }) => id === seeded.open)?.status;

  await signIn(sandbox, "ann");
  renderApp({ index: () => <FridayDrawSection />, settings: () => null });
  await screen.findByText(ended);
  endsIn(1000);
  await act(() => queryClient.refetchQueries({ queryKey: fridayDrawKeys.campaign(seeded.open) }));
  await waitFor(() => expect(statusInSeries()).not.toBe("ACTIVE"));
  screen.getByText(ended);

  act(() => router.push("/settings"));
  act(() => router.back());
  await screen.findByText(next);

  endsIn(day);
  await act(() => queryClient.refetchQueries({ queryKey: fridayDrawKeys.all }));
  await screen.findByText(ended);
  endsIn(-day);
  await act(() => queryClient.refetchQueries({ queryKey: fridayDrawKeys.all }));
  await screen.findByText(next);
});
