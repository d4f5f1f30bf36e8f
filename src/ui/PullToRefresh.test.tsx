import { act, screen } from "@testing-library/react-native";
import { router } from "expo-router";
import { RefreshControl, ScrollView, Text } from "react-native";
import { PullToRefresh } from "./PullToRefresh";
import { pullToRefresh } from "./testing/gestures";
import { renderApp } from "./testing/renderApp";

test("the indicator is gone once the screen has been left, and comes back with the next pull", async () => {
  const List = () => (
    <ScrollView refreshControl={<PullToRefresh onRefresh={() => new Promise(() => {})} />} />
  );
  renderApp({ index: List, login: () => <Text>Next</Text> });
  const isSpinning = () => screen.UNSAFE_getByType(RefreshControl).props.refreshing;
  await pullToRefresh();
  expect(isSpinning()).toBe(true);
  act(() => router.push("/login"));
  await screen.findByText("Next");
  act(() => router.back());
  expect(isSpinning()).toBe(false);
  await pullToRefresh();
  expect(isSpinning()).toBe(true);
});
