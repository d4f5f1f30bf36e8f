import { act, screen } from "@testing-library/react-native";
import { queryClient } from "@/core/queryClient";
import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { renderApp } from "@/ui/testing/renderApp";
import statusCarousel from "../../../../sandbox/services/home/statusCarousel";
import { statusCarouselKeys } from "./queries";
import { StatusCarouselBanner } from "./StatusCarouselBanner";

const sandbox = useSandbox();

test("the banner leaves out card purchases, and keeps its entry when a refetch fails", async () => {
  const { world } = sandbox;
  const record = (activityType: string, headline: string) =>
    world
      .use(statusCarousel)
      .record(
        world.people[1]!,
        { service: "VEVOZAVO", activityType, headline, subline: "", amountDisplay: "+5 USDC" },
        world.clock.now() - 5 * 60_000,
      );
  record("TOP_UP_COMPLETED", "Card topped up");
  record("SPEND_COMPLETED", "Noodle Lane");
  await signIn(sandbox, "bo");
  renderApp({ index: () => <StatusCarouselBanner /> });

  await screen.findByText(/Card topped up|Noodle Lane/);
  expect(screen.queryByText("Noodle Lane")).toBeNull();
  expect(screen.getByText("5 minutes ago")).toBeTruthy();

  sandbox.fault({ path: "/backend/v1/bff/home/status-carousel", status: 502 });
  const query = queryClient.getQueryCache().find({ queryKey: statusCarouselKeys.all })!;
  await act(() => expect(query.fetch({ ...query.options, retry: false })).rejects.toThrow());
  expect(screen.getByText("Card topped up")).toBeTruthy();
});
